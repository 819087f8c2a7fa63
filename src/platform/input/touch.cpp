#include "platform/input/touch.h"

#include <vector>

#include "platform/display/display.h"
#include "platform/program/loop.h"

namespace platform {

namespace {

// Rules out what lies elsewhere without a closer look. The slack is for rounding.
bool isNear(const Bounds& box, Point p) {
    constexpr double slack = 0.01;
    return !box.isEmpty && p.x >= box.xMin - slack && p.x <= box.xMax + slack && p.y >= box.yMin - slack &&
           p.y <= box.yMax + slack;
}

// Everything under the point that listens to the event, and `one` in any case, in the order in which it is asked. Answers
// whether anything of this object was hit at all.
template <class Event>
bool collect(DisplayObject* object, Point at, std::vector<Ref<DisplayObject>>& found,
             const DisplayObject* one = nullptr) {
    bool isShown = object->isVisible() && object->alpha() > 0;
    if (!isShown && !object->isHitTestable()) return false;
    if (std::abs(object->contentMatrix().determinant()) < 1e-12) return false;

    bool hit = false;
    if (auto* group = dynamic_cast<Group*>(object)) {
        if (!group->isTouchEnabled()) return false;
        if (dynamic_cast<Container*>(group) && !group->localBounds().contains(group->contentToLocal(at))) return false;
        Point inGroup = group->contentToLocal(at);
        for (int i = group->numChildren() - 1; i >= 0; --i) {
            DisplayObject* child = group->child(i);
            if (isNear(child->boundsInParent(), inGroup)) hit = collect<Event>(child, at, found, one) || hit;
        }
    }
    hit = hit || object->hits(object->contentToLocal(at));
    if (hit && (object == one || object->template hasListener<Event>())) found.push_back(object);
    return hit;
}

// `taker`: the object that wanted it, which may be gone by then.
bool deliver(TouchEvent& event, std::optional<Weak<DisplayObject>>& taker) {
    std::vector<Ref<DisplayObject>> found;
    collect<TouchEvent>(stage(), {event.x, event.y}, found);
    for (const auto& object : found) {
        if (object->isRemoved()) continue;
        event.target = object;
        taker = Weak<DisplayObject>(object);
        if (object->dispatch(event)) return true;
    }
    event.target = nullptr;
    taker.reset();
    return programEvents().dispatch(event);
}

bool holds(const DisplayObject* group, const DisplayObject* object) {
    const DisplayObject* above = object->parent();
    while (above && above != group) above = above->parent();
    return above;
}

// Who may be asked for a tap.
std::vector<Ref<DisplayObject>> tapped(const TapEvent& event) {
    std::vector<Ref<DisplayObject>> found;
    const DisplayObject* taker = event.taker ? event.taker->get() : nullptr;
    collect<TapEvent>(stage(), {event.x, event.y}, found, taker);
    if (!event.taker) return found;
    auto end = std::find_if(found.begin(), found.end(), [taker](const auto& each) { return each.get() == taker; });
    if (end == found.end()) return {};
    if ((*end)->hasListener<TapEvent>()) return found;
    found.erase(std::remove_if(end, found.end(), [taker](const auto& each) { return !holds(each, taker); }), found.end());
    return found;
}

bool isLast(TouchPhase phase) { return phase == TouchPhase::ended || phase == TouchPhase::cancelled; }

}  // namespace

bool TouchDispatcher::dispatch(TouchEvent& event) {
    TouchId id = event.id;
    bool isOver = isLast(event.phase);
    if (event.phase == TouchPhase::began) {
        ignored.erase(id);
        down[id].start = {event.x, event.y};
        down[id].since = event.time;
    } else if (ignored.contains(id)) {
        if (isOver) ignored.erase(id);
        return true;
    }
    if (auto way = down.find(id); way != down.end()) {
        event.xStart = way->second.start.x;
        event.yStart = way->second.start.y;
        event.timeStart = way->second.since;
        way->second.last = {event.x, event.y};
        if (isOver) down.erase(way);
    }

    bool handled;
    if (Ref<DisplayObject> owner = ownerOf(id)) {
        event.target = owner;
        handled = owner->dispatch(event);
    } else {
        std::optional<Weak<DisplayObject>> taker;
        handled = deliver(event, taker);
        auto way = down.find(id);
        if (event.phase == TouchPhase::began && way != down.end()) way->second.taker = taker;
    }
    if (isOver) {
        owners.erase(id);
        FingerGoneEvent gone{id};
        programEvents().dispatchToAll(gone);
    }
    return handled;
}

void TouchDispatcher::letGoOfAll() {
    for (const auto& [id, way] : std::map(down)) {
        TouchEvent event;
        event.phase = TouchPhase::cancelled;
        event.id = id;
        event.x = way.last.x;
        event.y = way.last.y;
        event.time = now();
        dispatch(event);
        ignored.insert(id);
    }
}

std::optional<Weak<DisplayObject>> TouchDispatcher::taker(TouchId id) const {
    auto way = down.find(id);
    return way == down.end() ? std::nullopt : way->second.taker;
}

bool TouchDispatcher::dispatchTap(TapEvent& event) {
    for (const auto& object : tapped(event)) {
        if (object->isRemoved()) continue;
        event.target = object;
        if (object->dispatch(event)) return true;
    }
    event.target = nullptr;
    return !event.taker && programEvents().dispatch(event);
}

bool TouchDispatcher::dispatchSlowTap(SlowTapEvent& event) {
    for (const auto& object : tapped(event)) {
        if (object->isRemoved()) continue;
        if (!object->hasListener<SlowTapEvent>()) return false;
        event.target = object;
        if (object->dispatch(event)) return true;
    }
    return false;
}

DisplayObject* TouchDispatcher::ownerOf(TouchId id) {
    for (TouchId each : {id, noTouch}) {
        auto found = owners.find(each);
        if (found == owners.end()) continue;
        DisplayObject* owner = found->second.get();
        if (owner && !owner->isRemoved()) return owner;
        owners.erase(found);
    }
    return nullptr;
}

void TouchDispatcher::setFocus(DisplayObject* object, TouchId id) {
    if (object && !object->isRemoved()) owners[id] = object;
    else owners.erase(id);
}

DisplayObject* TouchDispatcher::focus(TouchId id) const {
    auto found = owners.find(id);
    DisplayObject* owner = found == owners.end() ? nullptr : found->second.get();
    return owner && !owner->isRemoved() ? owner : nullptr;
}

TouchDispatcher& touches() {
    static TouchDispatcher dispatcher;
    return dispatcher;
}

}  // namespace platform
