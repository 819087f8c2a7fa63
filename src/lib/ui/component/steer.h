#pragma once

#include "lib/system/transition_manager.h"
#include "lib/ui/component/control.h"

namespace lib {

// A steering wheel. It turns with the finger, 70 degrees to each side, and springs back when it is let go. It tells
// `direction` and `value` (-1..1; close to the middle 0).
class Steer : public Control {
public:
    struct Params {
        platform::DisplayObject* touchRegion = nullptr;  // default: the target, here and below
        platform::DisplayObject* base = nullptr;         // its origin is the pivot
        double initAngle = 0;
        Handler onControl;
    };
    Steer(platform::DisplayObject* target, Params params);

private:
    void began(const platform::TouchEvent& event) override;
    void moved(ControlEvent& event) override;
    void ended(ControlEvent& event) override;
    void stopped() override { transMgr.cancelAll(); }
    double angleTo(const platform::TouchEvent& event) const;

    platform::Weak<platform::DisplayObject> base;
    double leftAngle, rightAngle;
    double prevAngle = 0;
    TransitionManager transMgr;
};

}  // namespace lib
