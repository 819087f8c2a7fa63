#pragma once

#include "app/ui/scene_build/tools/frame_tool.h"

namespace app {

// Resizes and turns most parts. Beams change their width and height on their own; what is round or has a shape of its own
// grows evenly about its middle.
class ResizeRotateTool : public FrameTool {
public:
    explicit ResizeRotateTool(MachineManager& mgr);
    void setTarget(parts::Base* part) override;

protected:
    void layOut() override;
    void onHandleMoved(int handle, const platform::TouchEvent& event) override;
    void showHandles(bool value) override;
    void showArms(bool value) override;

private:
    enum class Mode { rect, circle, polygon };
    void showBox();
    void updateTarget();
    void stretch(int handle, const platform::TouchEvent& event);
    void grow(int handle, const platform::TouchEvent& event);

    Mode mode = Mode::rect;
    platform::Bounds box;  // through the handles, in the tool's coordinates
};

}  // namespace app
