/*
 * Rounds a slider's place to a whole step, tells changes of step only, and on release glides to
 * the step last reached.
 */
#include "lib/ui/component/slider_stick.h"

namespace lib {

SliderStick::SliderStick(platform::DisplayObject* target, Params params)
    : Slider(target, {params.region, std::move(params.onControl)}), maxLevel(std::max(params.level, 1)) {}

void SliderStick::began(const platform::TouchEvent& event) {
    // A glide still running from the last release would pull against the finger.
    transMgr.cancelAll();
    Slider::began(event);
}

void SliderStick::moved(ControlEvent& event) {
    follow(event);
    // With 3 steps on a length of 200, a place 70 along gives round(1.05) = 1 and a value of 1/3.
    currentLevel = length() > 0 ? static_cast<int>(std::round((place() - start()) / length() * maxLevel)) : 0;
    event.value = double(currentLevel) / maxLevel;
    event.level = currentLevel;
    if (currentLevel == std::exchange(prevLevel, currentLevel)) return;
    onControl(event);
}

void SliderStick::ended(ControlEvent& event) {
    const double goal = start() + currentLevel * length() / maxLevel;
    const platform::Field axis = isVertical() ? platform::Field::y : platform::Field::x;
    transMgr.cancelAll();
    transMgr.add(target(), {{axis, goal}}, {.time = 300, .easing = platform::ease::outElastic});
}

}  // namespace lib
