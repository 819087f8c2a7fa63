#include "lib/ui/component/button.h"

#include "lib/system/action_trail.h"

namespace lib {

using platform::DisplayObject;
using platform::TouchEvent;
using platform::TouchPhase;

Button::Button(DisplayObject* target, Params params)
    : BaseButton(target, buttonsInUse, params) {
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
    if (event.phase == TouchPhase::moved) setPressed(isInHitBox(event));
    else finish(event);
    return true;
}

void Button::finish(TouchEvent& event) {
    platform::touches().setFocus(nullptr, event.id);
    isFocused = false;
    if (event.phase == TouchPhase::cancelled) {
        onCancel(event);
    } else if (held.contains(event.id) && isInHitBox(event)) {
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

}  // namespace lib
