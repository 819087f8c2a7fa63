#include "lib/ui/component/ruvo_button.h"

#include "lib/system/action_trail.h"
#include "lib/system/touch_manager.h"
#include "platform/program/errors.h"

namespace lib {

using platform::DisplayObject;
using platform::Point;
using platform::TouchEvent;
using platform::TouchPhase;

RuvoButton::RuvoButton(DisplayObject* target, Params params)
    : BaseButton(target, buttonsInUse, params),
      tap(params.tap),
      onPress(std::move(params.onPress)),
      onRelease(std::move(params.onRelease)),
      onEvent(std::move(params.onEvent)) {
    if (tap && !region) region = Size{200, 200};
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
        if (onEvent && !tap) onEvent(event);
        return false;
    }
    if (event.phase != TouchPhase::moved) finish(event);
    else if (isInside(event)) setPressed(true);
    else if (tap) letGo();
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
    if (onPress) platform::guarded([&] { onPress(event); });
}

void RuvoButton::finish(TouchEvent& event) {
    touchManager().unsetFocus(event.id);
    bool counts = event.phase == TouchPhase::ended && held.contains(event.id) && isInside(event);
    if (counts && (isPressed() || !tap)) {
        pushAction(actionInfo);
        if (onRelease) platform::guarded([&] { onRelease(event); });
        cancelConflicting();
    } else {
        event.phase = TouchPhase::cancelled;
    }
    letGo();
}

bool RuvoButton::isInside(const TouchEvent& event) const {
    if (!tap) return isInHitBox(event);
    Point start = target()->localToContent({}) + startPos;
    return platform::Bounds::around(start, region->width, region->height).contains({event.x, event.y});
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

}  // namespace lib
