#include "lib/ui/component/pull_out.h"

#include "lib/collections/helper.h"
#include "lib/system/touch_manager.h"

namespace lib {

using platform::TouchEvent;
using platform::TouchPhase;

PullOut::PullOut(platform::DisplayObject* target, Params params, Gesture gesture)
    : Component(target), params(std::move(params)), gesture(gesture) {}

void PullOut::enable() { touchManager().registerObject(target(), this); }

void PullOut::disable() { touchManager().unregister(target(), this); }

bool PullOut::touch(TouchEvent& event) {
    if (event.phase == TouchPhase::began) {
        touchManager().setFocus(target(), event.id);
        if (params.onTouch) params.onTouch();
        return true;
    }
    if (!event.isFocused) return false;
    if (event.phase != TouchPhase::moved) {
        touchManager().unsetFocus(event.id);
        return event.phase == TouchPhase::cancelled;  // a short flick means the strip
    }
    Point start{event.xStart, event.yStart}, finger{event.x, event.y};
    const bool isFree = params.isStripFixed && params.isStripFixed();
    if (lengthOf(start, finger) <= (isFree ? shortPull : gesture.distance)) return true;
    bool isPulledOut = isFree || clamp3(angleOf(start, finger), gesture.fromAngle, gesture.toAngle);
    if (!isPulledOut || (params.onDragUp && params.onDragUp(event))) touchManager().unsetFocus(event.id);
    return true;
}

}  // namespace lib
