#include "lib/system/touch_manager.h"

#include <algorithm>
#include <stdexcept>

#include "platform/program/errors.h"

namespace lib {

using platform::DisplayObject;
using platform::FingerGoneEvent;
using platform::TouchEvent;
using platform::TouchId;
using platform::TouchPhase;

struct TouchManager::Listener {
    const void* key;
    std::shared_ptr<TouchListener> function;  // empty once removed
};

struct TouchManager::Record {
    platform::Weak<DisplayObject> object;
    std::vector<Listener> listeners;
    platform::Weak<GestureMgr> gestureMgr;
};

TouchManager& touchManager() {
    static TouchManager manager;
    return manager;
}

TouchManager::TouchManager() {
    platform::programEvents().listen<TouchEvent>(this, [this](TouchEvent& event) { return handle(event); });
    platform::programEvents().listen<FingerGoneEvent>(this, [this](FingerGoneEvent& gone) {
        if (!getFocusTarget(gone.id)) return;
        // Somebody else took the finger's last event.
        TouchEvent event;
        event.id = gone.id;
        cancelTouch(event);
        unsetFocus(gone.id);
    });
}

TouchManager::~TouchManager() = default;

std::shared_ptr<TouchManager::Record> TouchManager::recordOf(const DisplayObject* object) const {
    auto found = records.find(object);
    if (found == records.end() || !found->second->object) return nullptr;
    return found->second;
}

std::shared_ptr<TouchManager::Record> TouchManager::recordFor(DisplayObject* object) {
    std::shared_ptr<Record> record = recordOf(object);
    if (!record) {
        record = std::make_shared<Record>();
        record->object = object;
        records[object] = record;
    }
    // A scene that hides takes listeners off its objects, so this one is put on every time.
    object->listen<TouchEvent>(this, [this](TouchEvent& event) { return handle(event); });
    return record;
}

void TouchManager::registerGestureMgr(GestureMgr* manager) {
    std::shared_ptr<Record> record = recordFor(manager->view());
    if (record->gestureMgr) throw std::logic_error("an object has one gesture manager at most");
    record->gestureMgr = manager;
}

void TouchManager::registerObject(DisplayObject* object, const void* key, TouchListener listener) {
    if (!object || object->isRemoved()) return;
    std::shared_ptr<Record> record = recordFor(object);
    auto function = std::make_shared<TouchListener>(std::move(listener));
    for (Listener& each : record->listeners) {
        if (each.key != key) continue;
        each.function = std::move(function);
        return;
    }
    record->listeners.push_back({key, std::move(function)});
}

void TouchManager::unregister(DisplayObject* object, const void* key) {
    std::shared_ptr<Record> record = recordOf(object);
    if (!record) return;
    auto found = std::find_if(record->listeners.begin(), record->listeners.end(),
                              [key](const Listener& each) { return each.key == key; });
    if (found == record->listeners.end()) return;
    std::shared_ptr<TouchListener> function = found->function;
    record->listeners.erase(found);
    if (record->listeners.empty()) {
        records.erase(object);
        object->unlisten<TouchEvent>(this);
    }

    for (TouchId id : getActiveTouches(object)) {
        TouchEvent event;
        event.phase = TouchPhase::cancelled;
        event.id = id;
        event.target = object;
        event.isFocused = event.isFromTouchManager = true;
        platform::guarded([&] { (*function)(event); });
    }
}

void TouchManager::setFocus(DisplayObject* object, TouchId id) { owners[id] = object; }

void TouchManager::unsetFocus(TouchId id) { owners.erase(id); }

DisplayObject* TouchManager::getFocusTarget(TouchId id) const {
    auto found = owners.find(id);
    DisplayObject* owner = found == owners.end() ? nullptr : found->second.get();
    return owner && !owner->isRemoved() ? owner : nullptr;
}

bool TouchManager::canFocus(TouchId id, const DisplayObject* object) const {
    DisplayObject* owner = getFocusTarget(id);
    return !owner || owner == object;
}

std::vector<TouchId> TouchManager::getActiveTouches(const DisplayObject* object) const {
    std::vector<TouchId> active;
    for (const auto& [id, owner] : owners)
        if (owner.get() == object) active.push_back(id);
    return active;
}

void TouchManager::cancelTouch(const TouchEvent& event) {
    DisplayObject* owner = getFocusTarget(event.id);
    if (!owner) return;
    TouchEvent cancel = event;
    cancel.phase = TouchPhase::cancelled;
    cancel.isFocused = cancel.isFromTouchManager = true;
    tell(owner, cancel);
}

void TouchManager::clearAllFocus() { owners.clear(); }

void TouchManager::cleanUp() {
    owners.clear();
    records.clear();
}

// Runs for events on registered objects and for those that nobody took.
bool TouchManager::handle(TouchEvent& event) {
    DisplayObject* arrivedAt = event.target;
    DisplayObject* owner = getFocusTarget(event.id);
    event.isFocused = owner != nullptr;
    if (owner) event.target = owner;
    bool handled = false;
    std::shared_ptr<Record> record = event.target ? recordOf(event.target) : nullptr;
    if (record && !holdsBack(*record, event, handled)) handled = tell(event.target, event) || handled;
    event.target = arrivedAt;
    return handled;
}

bool TouchManager::holdsBack(Record& record, TouchEvent& event, bool& handled) {
    platform::Ref<GestureMgr> gestures(record.gestureMgr.get());
    if (!gestures) return false;
    handled = true;
    platform::guarded([&] { gestures->touch(event); });
    bool isEnd = event.phase == TouchPhase::ended || event.phase == TouchPhase::cancelled;
    return isEnd ? gestures->shouldDelayEndedTouches : gestures->shouldDelayBeganTouches;
}

bool TouchManager::tell(DisplayObject* object, TouchEvent& event) {
    std::shared_ptr<Record> record = recordOf(object);
    if (!record) return false;
    bool handled = false;
    for (const Listener& each : std::vector<Listener>(record->listeners)) {
        bool isThere = std::any_of(record->listeners.begin(), record->listeners.end(),
                                   [&](const Listener& present) { return present.function == each.function; });
        if (isThere) platform::guarded([&] { handled = (*each.function)(event) || handled; });
    }
    return handled;
}

}  // namespace lib
