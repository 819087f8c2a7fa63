#pragma once

#include <array>
#include <string>
#include <vector>

#include "app/ui/scene_build/tools/drag_tool.h"

namespace app {

// A tool with a frame around the part, handles on it, and two arms to turn the part by. What a handle does is the
// matter of each tool; how handles and arms are held, and that each use is one undo step, is written here once.
class FrameTool : public DragTool {
public:
    void setTarget(parts::Base* part) override;
    bool isHeld() const override { return numHeld > 0; }
    void onCourseMode() override;  // handles and arms hide. What stays hidden is the matter of each tool

protected:
    // Which edges of the frame a handle stands on: -1 left or top, 1 right or bottom, 0 between them.
    struct Edges {
        int x = 0, y = 0;
    };
    // A handle, or the knob of an arm.
    struct Grip : platform::Group {
        bool isRotate = false;
        Edges edges;
        std::vector<Grip*> neighbours;  // of a connector's handle: those that the connector leads to from there
        platform::TouchId finger = platform::noTouch;
        platform::Point reference;  // a handle's way is measured from here, on the screen
        double angle = 0;           // and a knob's turn from here
    };
    struct Turning {
        double step;     // degrees
        bool showsHint;  // at right angles arms and frame change their colour
    };
    // The frame is drawn by this effect.
    FrameTool(MachineManager& mgr, const char* frameEffect = "rectangle_stroke", Turning turning = {2, true});

    // ---- What the tools fill in ----

    virtual void layOut() = 0;  // frame, handles and arms around the target, whose place and turn the tool has taken
    // The finger on a handle has gone so far since its reference, in the tool's axes. Answers how much of it is done.
    virtual platform::Point checkMoveStatus(Grip& handle, platform::Point way) = 0;
    virtual void onGestureBegan() {}
    virtual void onGestureEnded() {}
    virtual void showResizeGroup(bool value);
    virtual void showRotateGroup(bool value) { rotateGroup->setVisible(value); }
    virtual void setFrameColor(platform::Color color) { range->setFillColor(color); }

    void finishGesture() override;
    Grip* addHandle();            // bare
    void addHandle(Edges edges);  // a square on the frame; a finger takes it from outside
    void addCornerHandles();      // left top, right top, right bottom, left bottom
    void frameBox(const platform::Bounds& box);  // with handles, arms and frame
    void updateDragRange(platform::Point middle, double width, double height);  // and the frame around it
    void placeArms(double left, double right, double y);

    // ---- The target in the tool's coordinates ----

    platform::Point halfSizeOfTarget() const;
    // What to give to the target's updateEditView, so that its box becomes this one.
    struct EditView {
        double sx, sy, dx, dy;
    };
    EditView editViewTo(platform::Point middle, double width, double height) const;
    static double wholeSteps(double way, double step);  // the part of the way that is done in steps

    std::vector<platform::Ref<Grip>> rects;  // the handles
    platform::Ref<platform::Group> resizeGroup, rotateGroup;
    platform::Ref<platform::Rect> range;  // the frame
    bool isCourseMode = false;

private:
    struct Arm {
        platform::Ref<platform::Group> view;
        platform::Ref<platform::Rect> bar;
        platform::Ref<Grip> knob;
    };
    Arm createArm(int side);
    void listen(Grip* grip);
    bool touch(Grip& grip, platform::TouchEvent& event);
    void hold(Grip& grip, const platform::TouchEvent& event);
    void letGo(Grip& grip);
    void pull(Grip& handle, const platform::TouchEvent& event);
    void checkRotationStatus(Grip& knob, const platform::TouchEvent& event);
    void showHint(bool value);
    double angleOf(const platform::TouchEvent& event) const;  // of the finger, seen from the target's origin

    Turning turning;
    std::array<Arm, 2> arms;  // right, left
    int numHeld = 0;
};

}  // namespace app
