#include "app/lib/slider.h"

#include <algorithm>

#include "lib/screen.h"
#include "lib/ui/image_maker.h"
#include "platform/program/errors.h"

namespace app {

using platform::Point;
using platform::Rect;
using platform::TouchEvent;
using platform::TouchPhase;

namespace {

platform::Ref<Rect> newPicture(const std::string& path, double scale, Point sizeWithoutPicture) {
    platform::Ref<Rect> image = lib::imageMaker()(path);
    if (!image) image = platform::make<Rect>(sizeWithoutPicture.x, sizeWithoutPicture.y);
    image->setSize(image->width() * scale, image->height() * scale);
    return image;
}

}  // namespace

Slider::Slider(Params params)
    : onPress(std::move(params.onPress)),
      onMove(std::move(params.onMove)),
      onRelease(std::move(params.onRelease)),
      isHorizontal(params.isHorizontal) {
    bottom = newPicture(params.bottom, params.scaleValue, isHorizontal ? Point{400, 20} : Point{20, 400});
    insert(bottom);
    top = add<platform::Group>();
    auto knob = newPicture(params.top, params.scaleValue, {60, 60});
    auto area = top->add<Rect>(knob->width() + lib::ppi(params.touchRange.x),
                               knob->height() + lib::ppi(params.touchRange.y));
    area->setVisible(false);
    area->setHitTestable(true);
    top->insert(knob);

    // At its ends half of the knob reaches past the track.
    travel = along({bottom->width(), bottom->height()}) - along({knob->width(), knob->height()}) / 2;
    top->listen<TouchEvent>(this, [this](TouchEvent& event) { return touch(event); });
}

bool Slider::touch(TouchEvent& event) {
    if (event.phase == TouchPhase::began) begin(event);
    else if (!isFocused || (event.id != heldTouch && event.id != platform::noTouch)) return false;
    else if (event.phase == TouchPhase::moved) drag(event);
    else letGo();
    return true;
}

void Slider::begin(const TouchEvent& event) {
    if (isFocused) platform::touches().setFocus(nullptr, heldTouch);  // the finger that came last counts
    platform::touches().setFocus(top, event.id);
    heldTouch = event.id;
    isFocused = true;
    lastFinger = along({event.x, event.y});
    if (onPress) onPress(*this);
}

void Slider::drag(const TouchEvent& event) {
    double finger = along({event.x, event.y});
    double step = firstStep ? 0 : finger - lastFinger;  // the first move only takes hold
    firstStep = false;
    lastFinger = finger;
    setKnob(along(top->position()) + step);
    double reached = 0.5 + along(top->position()) / travel;
    if (reached == value) return;
    value = reached;
    isFake = false;
    if (onMove) onMove(*this);
}

void Slider::letGo() {
    platform::touches().setFocus(nullptr, heldTouch);
    isFocused = false;
    firstStep = true;
    if (onRelease) onRelease(*this);
}

void Slider::setKnob(double position) {
    position = std::clamp(position, -travel / 2, travel / 2);
    if (isHorizontal) top->setX(position);
    else top->setY(position);
}

void Slider::setSliderValue(double wanted, bool isSilent) {
    setKnob((wanted - 0.5) * travel);
    value = wanted;
    isFake = true;
    if (onMove && !isSilent) onMove(*this);
}

void Slider::cancelTouchEvent() {
    if (isFocused) letGo();
}

}  // namespace app
