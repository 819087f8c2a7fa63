#pragma once

#include "app/ui/scene_build/tools/frame_tool.h"

namespace app {

// Moves the corners of a triangle one by one.
class TriangleTool : public FrameTool {
public:
    explicit TriangleTool(MachineManager& mgr);
    void onCourseMode() override {}

protected:
    void layOut() override;
    platform::Point checkMoveStatus(Grip& handle, platform::Point way) override;

private:
    bool isLegal(double size) const;  // of a side of the box around the corners, on the screen
    void pointOutwards();
    void updateTarget();
    std::vector<platform::Point> corners() const;  // on the screen
};

}  // namespace app
