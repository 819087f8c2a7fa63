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
    platform::Point checkMoveStatus(Grip& handle, platform::Point way) override;
    void showResizeGroup(bool value) override;
    void showRotateGroup(bool value) override;

private:
    platform::Point stretch(Edges edges, platform::Point way);
    platform::Point grow(Edges edges, platform::Point way);
    void updateTarget();

    platform::Bounds box;  // through the handles
};

}  // namespace app
