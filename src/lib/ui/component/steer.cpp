/*
 * Turns the target by the change in the finger's angle around the pivot. The angle of the last
 * touch is kept between events, so only differences count. On release the handler is called first,
 * then the target turns back to rotation 0.
 */
#include "lib/ui/component/steer.h"

#include "lib/collections/helper.h"

namespace lib {

using platform::Field;

Steer::Steer(platform::DisplayObject* target, Params params)
    : Control(target, params.touchRegion, std::move(params.onControl)),
      base(params.base ? params.base : target),
      leftAngle(params.initAngle - 70),
      rightAngle(params.initAngle + 70) {}

double Steer::angleTo(const platform::TouchEvent& event) const {
    // Without a base the last angle is answered, which makes the turn 0.
    return base ? angleOf(base->localToContent({}), {event.x, event.y}) : prevAngle;
}

void Steer::began(const platform::TouchEvent& event) {
    prevAngle = angleTo(event);
    transMgr.cancelAll();
}

void Steer::moved(ControlEvent& event) {
    const double angle = angleTo(event), delta = angleTranslate(angle - std::exchange(prevAngle, angle));
    const double before = angleTranslate(target()->rotation());  // a limit may be passed by one step
    // At 68 a step of 5 still passes and gives 73; from there only steps back are taken.
    if (!(before > rightAngle && delta > 0) && !(before < leftAngle && delta < 0)) target()->rotate(delta);

    event.direction = sign(before);
    // With a leftAngle of -70, a rotation of 35 tells 0.5, and 7 tells 0.1, which becomes 0.
    event.value = leftAngle == 0 ? 0 : event.direction * std::abs(before / leftAngle);
    if (std::abs(event.value) < 0.11) event.value = 0;
    onControl(event);
}

void Steer::ended(ControlEvent& event) {
    onControl(event);  // direction and value 0
    if (target()) transMgr.add(target(), {{Field::rotation, 0}}, {.time = 300, .easing = platform::ease::outElastic});
}

}  // namespace lib
