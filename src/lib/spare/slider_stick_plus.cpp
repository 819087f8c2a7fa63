/*
 * Swings a target about a pivot and translates its angle into steps and back. Dragging and
 * setLevel both limit the angle, place the target and tell onUpdate; only dragging tells
 * onControl.
 */
#include "lib/spare/slider_stick_plus.h"

#include "lib/collections/helper.h"

namespace lib {

using platform::Point;

SliderStickPlus::SliderStickPlus(platform::DisplayObject* target, Params params)
    : Control(target, target, std::move(params.onControl)),
      low(params.lowAngle),
      high(params.highAngle),
      maxLevel(std::max(params.level, 1)),
      origin(params.origin.value_or(target->position() + Point{0, 1300})),
      current(target->position()) {
    onUpdate.add(std::move(params.onUpdate));
    if (!params.initAngle) return;
    placeAt(*params.initAngle);
    ControlEvent event;
    event.rotation = *params.initAngle;
    onUpdate(event);
}

void SliderStickPlus::placeAt(double angle) {
    // Turned from the place of 0 degrees each time, so rounding errors do not add up.
    target()->setPosition(rotateAboutPoint(current, origin, angle));
    target()->setRotation(angle);
}

void SliderStickPlus::setLevel(double level) {
    if (!target()) return;
    currentLevel = level;
    ControlEvent event;
    // From -30 to 30 degrees with 4 steps, level 1 is 1 * 60 / 4 - 30 = -15.
    event.rotation = clamp(level * (high - low) / maxLevel + low, low, high);
    placeAt(event.rotation);
    onUpdate(event);
}

void SliderStickPlus::moved(ControlEvent& event) {
    platform::Group* parent = target()->parent();
    if (!parent) return;
    const Point finger{event.x, event.y};
    // Both finger places are converted, so the way is in the parent's coordinates like the
    // position.
    const Point aim = target()->position() + parent->contentToLocal(finger) - parent->contentToLocal(last);
    last = finger;
    event.deltaTime = timeStep(event);
    event.rotation = clamp(pairkit::angle_between(current - origin, aim - origin), low, high);
    placeAt(event.rotation);

    // An empty range gives 0 instead of a division by zero. In the range above, -10 degrees is
    // 1.33 and rounds to 1.
    const double level = high > low ? std::round((event.rotation - low) / (high - low) * maxLevel) : 0;
    event.level = static_cast<int>(level);
    event.levelRatio = level / maxLevel;
    if (level != std::exchange(currentLevel, level)) onControl(event);
    onUpdate(event);
}

}  // namespace lib
