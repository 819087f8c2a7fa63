#pragma once

#include "app/ui/scene_build/tools/frame_tool.h"

namespace app {

// Resizes and turns most parts. Beams change width and height on their own, against the side that stays; what is round
// or has a shape of its own grows evenly about its middle.
class ResizeRotateTool : public FrameTool {
public:
    explicit ResizeRotateTool(MachineManager& mgr);

protected:
    void layOut() override;
    platform::Point checkMoveStatus(int handle, platform::Point way) override;
    void showResizeGroup(bool value) override;
    void showRotateGroup(bool value) override;

private:
    enum class Mode { rect, circle, polygon };
    void chooseMode();
    platform::Point stretch(int handle, platform::Point way);
    platform::Point grow(int handle, platform::Point way);
    void showBox();
    void updateTarget();

    Mode mode = Mode::rect;
    platform::Bounds box;  // through the handles
};

}  // namespace app
