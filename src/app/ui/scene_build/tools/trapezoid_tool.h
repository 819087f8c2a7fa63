#pragma once

#include "app/ui/scene_build/tools/frame_tool.h"

namespace app {

// For parts with two upright sides of their own heights: a handle moves its whole side, and makes it longer at both
// ends.
class TrapezoidTool : public FrameTool {
public:
    explicit TrapezoidTool(MachineManager& mgr);

protected:
    void layOut() override;
    platform::Point checkMoveStatus(Grip& handle, platform::Point way) override;
    void showRotateGroup(bool value) override { FrameTool::showRotateGroup(value && !isCourseMode); }
    void onGestureBegan() override;
    void onGestureEnded() override;
    void setFrameColor(platform::Color color) override;

private:
    // The part's two sides in the tool's coordinates. They stand around the same height.
    struct Sides {
        double left = 0, right = 0, middle = 0;
        double leftHalf = 0, rightHalf = 0;  // half their lengths

        platform::Point corner(Edges at, double margin = 0) const;
        double height() const { return 2 * std::max(leftHalf, rightHalf); }
    };
    static Sides moved(Sides sides, Edges corner, platform::Point way);
    std::vector<platform::Point> pointsOf(const Sides& sides) const;
    bool isRefused(const Sides& sides) const;
    void showSides();

    Sides sides;
};

}  // namespace app
