#pragma once

#include <array>
#include <string>
#include <vector>

#include "app/ui/scene_build/tools/drag_tool.h"

namespace app {

// A tool with a frame around the part, handles on it, and two arms to turn the part by. What a handle does is the matter of
// each tool; how handles and arms are held, and that each use is one undo step, is written here once.
class FrameTool : public DragTool {
public:
    void setTarget(parts::Base* part) override;

protected:
    // A handle, or the knob of an arm.
    struct Grip : platform::Group {
        bool isKnob = false;
        platform::TouchId finger = platform::noTouch;
        platform::Point reference;  // a handle's way is measured from here, on the screen
        double angle = 0;           // and a knob's turn from here
    };
    struct Style {
        double turnStep = 2;    // degrees
        bool showsHint = true;  // at right angles arms and frame change their colour
        bool knobOutline = true;
    };
    FrameTool(MachineManager& mgr, Style style = {});

    // Template of the tools.
    virtual void layOut() = 0;  // handles, frame and arms around the target, whose axes the tool has taken
    virtual void onHandleMoved(int handle, const platform::TouchEvent& event) = 0;
    virtual void onGestureBegan() {}
    virtual void onGestureEnded() {}
    virtual void showHandles(bool value);
    virtual void showArms(bool value) { rotateGroup->setVisible(value); }
    virtual void setFrameColor(platform::Color color) { range->setFillColor(color); }
    void finishGesture() override;

    void addHandle(platform::Ref<Grip> handle);
    void addCornerHandles();  // squares that are taken from outside: left top, right top, right bottom, left bottom
    platform::Point wayOf(const Grip& handle, const platform::TouchEvent& event) const;  // in the tool's axes
    void advance(Grip& handle, platform::Point way);  // so much of it is done
    void placeArms(double left, double right, double y);

    std::vector<platform::Ref<Grip>> rects;  // the handles
    platform::Ref<platform::Group> resizeGroup, rotateGroup;
    platform::Ref<platform::Rect> range;  // the frame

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
    void turn(Grip& knob, const platform::TouchEvent& event);
    void showHint(bool value);
    double angleOf(const platform::TouchEvent& event) const;  // of the finger, seen from the target's origin

    Style style;
    std::array<Arm, 2> arms;
    int numHeld = 0;
};

}  // namespace app
