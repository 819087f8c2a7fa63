#include "lib/ui/component/joystick.h"

#include <numbers>
#include <stdexcept>

#include "lib/collections/helper.h"

namespace lib {

Joystick::Joystick(platform::DisplayObject* target, Params params)
    : Control(target, params.touchRegion, std::move(params.onControl)), base(params.base), radius(params.radius) {
    if (!params.base) throw std::logic_error("Component joystick-> Param base is missing!");
}

double Joystick::angleTo(const platform::TouchEvent& event) const {
    return base ? angleOf(base->localToContent({}), {event.x, event.y}) : prevAngle;
}

void Joystick::began(const platform::TouchEvent& event) { prevAngle = angleTo(event); }

void Joystick::moved(ControlEvent& event) {
    double angle = angleTo(event), delta = angleTranslate(angle - prevAngle);
    if (std::abs(delta) < 5) return;  // small steps gather
    prevAngle = angle;
    target()->rotate(delta);
    event.deltaAngle = delta;
    event.deltaArcLength = delta * std::numbers::pi * radius / 180;
    event.deltaTime = timeStep(event);
    onControl(event);
}

}  // namespace lib
