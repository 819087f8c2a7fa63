#include "lib/ui/component/ruvo_button.h"

#include <map>

#include "lib/system/action_trail.h"
#include "lib/system/touch_manager.h"
#include "lib/ui/component/button.h"
#include "platform/program/errors.h"

namespace lib {

using platform::DisplayObject;
using platform::Point;
using platform::TouchEvent;
using platform::TouchId;
using platform::TouchPhase;

namespace {

std::map<TouchId, platform::Weak<RuvoButton>> held;  // which button each finger holds

}  // namespace

RuvoButton::RuvoButton(DisplayObject* target, Params params)
    : Component(target), actionInfo(params.actionInfo), params(std::move(params)) {
    if (this->params.tap && !this->params.region) this->params.region = Size{200, 200};
}

void RuvoButton::enable() { touchManager().registerObject(target(), this); }

void RuvoButton::disable() {
    touchManager().unregister(target(), this);
    letGo();
}

bool RuvoButton::touch(TouchEvent& event) {
    if (eid != platform::noTouch && event.id != eid) return false;
    if (event.phase == TouchPhase::began) {
        begin(event);
        return true;
    }
    if (!event.isFocused) {
        if (params.onEvent && !params.tap) params.onEvent(event);
        return false;
    }
    if (event.phase != TouchPhase::moved) finish(event);
    else if (isInside(event)) setPressed(true);
    else if (params.tap) letGo();
    else setPressed(false);
    return true;
}

void RuvoButton::begin(TouchEvent& event) {
    eid = event.id;
    held[eid] = this;
    startPos = Point{event.x, event.y} - target()->localToContent({});
    touchManager().setFocus(target(), eid);
    // Somebody may take the finger over without a word.
    platform::programEvents().listen<platform::FingerGoneEvent>(
        this, [self = platform::Ref(this)](platform::FingerGoneEvent& gone) {
            if (gone.id == self->eid) self->letGo();
        });
    setPressed(true);
    if (params.onPress) platform::guarded([&] { params.onPress(event); });
}

void RuvoButton::finish(TouchEvent& event) {
    touchManager().unsetFocus(event.id);
    bool counts = event.phase == TouchPhase::ended && held.contains(event.id) && isInside(event);
    if (counts && (pressed || !params.tap)) {
        pushAction(actionInfo);
        if (params.onRelease) platform::guarded([&] { params.onRelease(event); });
        cancelConflicting();
    } else {
        event.phase = TouchPhase::cancelled;
    }
    letGo();
}

bool RuvoButton::isInside(const TouchEvent& event) const {
    platform::Bounds box = params.tap ? boxAround(target()->localToContent({}) + startPos, *params.region)
                                      : hitBox(target(), params.region, pressed ? params.overScale : 1);
    return box.contains({event.x, event.y});
}

void RuvoButton::setPressed(bool value) {
    DisplayObject* object = target();
    if (pressed == value || !object) return;
    pressed = value;
    double factor = value ? params.overScale : 1 / params.overScale;
    if (!object->isRemoved()) object->scale(factor, factor);
}

// Back to following no finger; whatever this one does now is not this button's.
void RuvoButton::letGo() {
    if (eid == platform::noTouch) return;
    platform::programEvents().unlisten<platform::FingerGoneEvent>(this);
    if (touchManager().getFocusTarget(eid) == target()) touchManager().unsetFocus(eid);
    held.erase(eid);
    eid = platform::noTouch;
    setPressed(false);
}

void RuvoButton::cancelConflicting() {
    for (const auto& [id, button] : std::map(held)) {
        platform::Ref<RuvoButton> other(button.get());
        if (!other || !other->target() || !other->target()->parent()) held.erase(id);
        else if (Filter::check(params.filter, other->params.filter)) other->letGo();
    }
}

}  // namespace lib
