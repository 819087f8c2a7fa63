#pragma once

#include "app/ui/scene_build/tools/frame_tool.h"

namespace app {

// A frame that changes a part by whole cells of the grid and turns it by 5 degrees. The pins on it keep their places.
class BeltTool : public FrameTool {
public:
    explicit BeltTool(MachineManager& mgr);

protected:
    void layOut() override;
    platform::Point checkMoveStatus(Grip& handle, platform::Point way) override;
    void showResizeGroup(bool value) override { FrameTool::showResizeGroup(value && !isCourseMode); }
    void showRotateGroup(bool value) override { FrameTool::showRotateGroup(value && !isCourseMode); }

private:
    void updateTarget();

    platform::Bounds box;  // through the handles
};

}  // namespace app
