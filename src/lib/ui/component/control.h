#pragma once

#include "lib/ui/component.h"
#include "lib/ui/handlers.h"

namespace lib {

// What a control tells: the finger's event, and what it means. Each control fills in what it knows.
struct ControlEvent : platform::TouchEvent {
    double deltaTime = 0;       // ms since the last step that was told
    double deltaDistance = 0;   // of a knob, along its line
    double deltaArcLength = 0;  // of a crank's end (deltaAngle is in the touch event)
    double value = 0;           // how far the control stands from its beginning: 0..1, of a wheel -1..1
    int direction = 0;          // of a wheel: the side to which it is turned
    int level = 0;              // the step at which a lever stands
    double levelRatio = 0;
    double rotation = 0;
};

// A control that one finger at a time holds and moves. It keeps the finger until that is lifted.
class Control : public Component {
public:
    using Handler = std::function<void(ControlEvent&)>;

    Handlers<ControlEvent&> onControl;

    bool touch(platform::TouchEvent& event);
    void cancel();  // lets go of the finger, as if it had been lifted
    void enable() override;
    void disable() override;

protected:
    // The region is what the finger must land on; default: the target.
    Control(platform::DisplayObject* target, platform::DisplayObject* region, Handler onControl);

    virtual void began(const platform::TouchEvent& event) {}
    virtual void moved(ControlEvent& event) = 0;
    virtual void ended(ControlEvent& event) {}
    virtual void stopped() {}  // switched off: what still moves by itself ends

    double timeStep(const platform::TouchEvent& event);  // ms since the last call; never 0

private:
    void letGo();

    platform::Weak<platform::DisplayObject> region;
    platform::TouchId id = platform::noTouch;
    bool isFocused = false;
    double prevTime = 0;
};

}  // namespace lib
