#include "lib/ui/component/draggable.h"

#include "platform/program/errors.h"

namespace lib {

using platform::DisplayObject;
using platform::Point;
using platform::TouchEvent;
using platform::TouchPhase;

namespace {

void call(const Draggable::Handler& handler, TouchEvent& event) {
    if (handler) platform::guarded([&] { handler(event); });
}

}  // namespace

Draggable::Draggable(DisplayObject* target, Params params)
    : Component(target), params(std::move(params)), touchObject(this->params.touch ? this->params.touch : target) {}

void Draggable::enable() { listenToTouches(touchObject.get(), this); }

void Draggable::disable() {
    if (isFocus) platform::touches().setFocus(nullptr, id);
    isFocus = false;
    if (DisplayObject* object = touchObject.get()) object->unlisten<TouchEvent>(this);
}

void Draggable::cancel() {
    TouchEvent event;
    event.phase = TouchPhase::cancelled;
    touch(event);
}

bool Draggable::touch(TouchEvent& event) {
    DisplayObject* object = target();
    event.dx = event.dy = 0;
    if (!object) return false;
    if (event.phase == TouchPhase::began) {
        if (params.touchCheck && !params.touchCheck(event)) return false;
        if (isFocus) platform::touches().setFocus(nullptr, id);  // the finger that came last counts
        id = event.id;
        isFocus = true;
        last = {event.x, event.y};
        platform::touches().setFocus(touchObject.get(), id);
        call(params.onBegan, event);
        return true;
    }
    if (!isFocus || (event.id != id && event.id != platform::noTouch)) return false;

    if (event.phase == TouchPhase::moved) {
        if (platform::Group* parent = object->parent()) {
            Point step = parent->contentToLocal({event.x, event.y}) - parent->contentToLocal(last);
            event.dx = step.x;
            event.dy = step.y;
            if (params.autoMove) object->translate(step.x, step.y);
        }
        last = {event.x, event.y};
        call(params.onMoved, event);
        return true;
    }
    platform::touches().setFocus(nullptr, id);
    isFocus = false;
    call(event.phase == TouchPhase::ended ? params.onEnded : params.onCancelled, event);
    return true;
}

}  // namespace lib
