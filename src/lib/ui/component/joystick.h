#pragma once

#include "lib/ui/component/control.h"

namespace lib {

// A crank: the target turns with a finger that circles about the base. It tells every 5 degrees or more: `deltaAngle`,
// `deltaArcLength` and `deltaTime`.
class Joystick : public Control {
public:
    struct Params {
        platform::DisplayObject* touchRegion = nullptr;  // default: the target
        platform::DisplayObject* base = nullptr;         // its origin is the pivot; needed
        double initAngle = 0;                            // kept for its owner
        double radius = 20;                              // of the crank
        Handler onControl;
    };
    Joystick(platform::DisplayObject* target, Params params);

private:
    void began(const platform::TouchEvent& event) override;
    void moved(ControlEvent& event) override;
    double angleTo(const platform::TouchEvent& event) const;

    platform::Weak<platform::DisplayObject> base;
    double radius;
    double prevAngle = 0;
};

}  // namespace lib
