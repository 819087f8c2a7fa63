#pragma once

#include "app/ui/scene_build/tools/frame_tool.h"

namespace app {

// For parts with two upright sides of their own heights: a handle moves its whole side and makes it longer at both ends.
class TrapezoidTool : public FrameTool {
public:
    explicit TrapezoidTool(MachineManager& mgr);

protected:
    void layOut() override;
    void onHandleMoved(int handle, const platform::TouchEvent& event) override;
    void onGestureBegan() override;
    void onGestureEnded() override;
    void setFrameColor(platform::Color color) override;

private:
    // Through the handles, in the tool's coordinates. The sides stand around the same height.
    struct Sides {
        double left = 0, right = 0, middle = 0;
        double leftHalf = 0, rightHalf = 0;  // half of their heights
    };
    bool isLegal(const Sides& sides) const;
    std::vector<platform::Point> handlesOf(const Sides& sides, double inwards = 0) const;
    void showSides();
    void updateTarget();

    Sides sides;
};

}  // namespace app
