/*
 * Recognises taps without claiming the touch. A finger coming down stores where the target stands
 * in `fingers` and enters the tap in `tapping`, the list shared by the taps. A check on each frame
 * cancels a tap whose target has moved too far, and the end of the touch settles those still open.
 * All these ways out go through forget(), which keeps both lists in step.
 */
#include "lib/ui/component/tap.h"

#include <map>

namespace lib {

using platform::DisplayObject;
using platform::Point;
using platform::TouchEvent;
using platform::TouchId;
using platform::TouchPhase;

namespace {

// One finger can have several taps open, hence a multimap.
std::multimap<TouchId, platform::Weak<Tap>> tapping;  // the fingers that may still tap

}  // namespace

Tap::Tap(DisplayObject* target, Params params) : Component(target), region(params.region) {
    onTapBegan.add(std::move(params.onTapBegan));
    onTapEnded.add(std::move(params.onTapEnded));
    onTapCancelled.add(std::move(params.onTapCancelled));
}

void Tap::enable() { listenToTouches(target(), this); }

// Open taps are dropped without calling onTapEnded or onTapCancelled.
void Tap::disable() {
    if (DisplayObject* object = target()) object->unlisten<TouchEvent>(this);
    while (!fingers.empty()) forget(fingers.begin()->first);
}

bool Tap::touch(TouchEvent& event) {
    if (event.phase == TouchPhase::began) {
        follow(event.id);
        onTapBegan(*this);
    } else if (event.phase != TouchPhase::moved) {
        touchHasEnded(event.id);
    }
    return false;
}

void Tap::follow(TouchId id) {
    // Clears what is left under the same id, so that `tapping` gets no second entry for it.
    forget(id);
    fingers[id] = target()->localToContent({});
    tapping.emplace(id, this);
    platform::programEvents().listen<platform::FrameEvent>(this, [self = platform::Ref(this)] { self->check(); });
    platform::programEvents().listen<platform::FingerGoneEvent>(
        this, [self = platform::Ref(this)](platform::FingerGoneEvent& gone) { self->forget(gone.id); });
}

void Tap::forget(TouchId id) {
    if (fingers.erase(id) == 0) return;
    std::erase_if(tapping, [&](const auto& each) { return each.first == id && each.second.get() == this; });
    if (fingers.empty()) platform::programEvents().unlistenAll(this);
}

void Tap::check() {
    // Works on a copy, because forget() and the handlers may change `fingers` during the loop.
    for (const auto& [id, before] : std::unordered_map(fingers)) {
        if (isInPlace(before)) continue;
        forget(id);
        onTapCancelled(*this);
    }
}

bool Tap::isInPlace(Point before) const {
    if (!target() || !target()->parent()) return false;
    Point way = target()->localToContent({}) - before;
    // A region 60 wide allows 30 to either side.
    return std::abs(way.x) <= region.width / 2 && std::abs(way.y) <= region.height / 2;
}

void Tap::touchHasEnded(TouchId id) {
    // Collected beforehand, since forget() erases from `tapping`; the Refs keep the taps alive
    // while handlers run.
    std::vector<platform::Ref<Tap>> taps;
    for (auto [each, last] = tapping.equal_range(id); each != last; ++each) taps.emplace_back(each->second.get());
    for (const auto& tap : taps) {
        if (!tap || !tap->fingers.contains(id)) continue;
        // Must come before forget(), which erases the starting point.
        bool counts = tap->isInPlace(tap->fingers[id]);
        tap->forget(id);
        (counts ? tap->onTapEnded : tap->onTapCancelled)(*tap);
    }
}

}  // namespace lib
