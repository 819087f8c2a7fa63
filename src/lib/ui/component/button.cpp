#include "lib/ui/component/button.h"

#include <map>

#include "lib/system/action_trail.h"

namespace lib {

using platform::Bounds;
using platform::DisplayObject;
using platform::Point;
using platform::TouchEvent;
using platform::TouchId;
using platform::TouchPhase;

namespace {

// Which button each finger holds. One that is released takes those that conflict with it out of here.
std::map<TouchId, platform::Weak<Button>> held;

}  // namespace

Bounds hitBox(const DisplayObject* target, const std::optional<Size>& region, double pressedScale) {
    Bounds box = target->contentBounds();
    if (region) return boxAround(box.centre(), *region);
    Point origin = target->localToContent({});
    auto restored = [&](double x, double y) { return origin + (Point{x, y} - origin) * (1 / pressedScale); };
    Point first = restored(box.xMin, box.yMin), last = restored(box.xMax, box.yMax);
    return {first.x, first.y, last.x, last.y, box.isEmpty};
}

Bounds boxAround(Point centre, Size size) {
    double halfW = size.width / 2, halfH = size.height / 2;
    return {centre.x - halfW, centre.y - halfH, centre.x + halfW, centre.y + halfH, false};
}

Button::Button(DisplayObject* target, Params params)
    : Component(target),
      overScale(params.overScale),
      actionInfo(std::move(params.actionInfo)),
      region(params.region),
      filter(params.filter) {
    onPress.add(std::move(params.onPress));
    onRelease.add(std::move(params.onRelease));
    onEnsure.add(std::move(params.ensure));
    onCancel.add(std::move(params.onCancel));
}

void Button::enable() { listenToTouches(target(), this); }

void Button::disable() {
    DisplayObject* object = target();
    if (!object) return;
    object->unlisten<TouchEvent>(this);
    if (isFocused) platform::touches().setFocus(nullptr, heldTouch);
    isFocused = false;
    held.erase(heldTouch);
    heldTouch = platform::noTouch;
    setPressed(false);
}

void Button::cancel() {
    if (!isFocused) return;
    TouchEvent event;
    event.phase = TouchPhase::cancelled;
    event.id = heldTouch;
    event.target = target();
    touch(event);
}

bool Button::touch(TouchEvent& event) {
    if (event.phase == TouchPhase::began) {
        held[event.id] = this;
        heldTouch = event.id;
        isFocused = true;
        platform::touches().setFocus(target(), event.id);
        setPressed(true);
        onPress(event);
        return true;
    }
    if (!isFocused) return false;
    if (event.phase == TouchPhase::moved) setPressed(isInside(event));
    else finish(event);
    return true;
}

void Button::finish(TouchEvent& event) {
    platform::touches().setFocus(nullptr, event.id);
    isFocused = false;
    if (event.phase == TouchPhase::cancelled) {
        onCancel(event);
    } else if (held.contains(event.id) && isInside(event)) {
        pushAction(actionInfo);
        onRelease(event);
        cancelConflicting();
    } else {
        onEnsure(event);
        event.phase = TouchPhase::cancelled;
    }
    heldTouch = platform::noTouch;
    held.erase(event.id);
    setPressed(false);
}

bool Button::isInside(const TouchEvent& event) const {
    return hitBox(target(), region, pressed ? appliedScale : 1).contains({event.x, event.y});
}

void Button::setPressed(bool value) {
    DisplayObject* object = target();
    if (pressed == value || !object) return;
    pressed = value;
    if (value) appliedScale = overScale;
    double factor = value ? appliedScale : 1 / appliedScale;
    if (!object->isRemoved()) object->scale(factor, factor);
}

void Button::cancelConflicting() {
    std::erase_if(held, [this](const auto& each) {
        Button* other = each.second.get();
        return !other || Filter::check(filter, other->filter);
    });
}

}  // namespace lib
