#include "lib/system/touch_record.h"

#include "lib/screen.h"
#include "platform/display/shapes.h"

namespace lib {

using platform::TouchEvent;
using platform::TouchPhase;

TouchRecordMgr& touchRecordMgr() {
    static TouchRecordMgr manager;
    return manager;
}

void TouchRecordMgr::start(bool debug) {
    platform::programEvents().listen<TouchEvent>(this, [this](TouchEvent& event) {
        if (event.phase == TouchPhase::began && !idToTargets.contains(event.id)) mark(event);
    });
    platform::programEvents().listen<platform::FingerGoneEvent>(
        this, [this](platform::FingerGoneEvent& gone) { forget(gone.id); });
    if (debug) showTouches();
}

void TouchRecordMgr::mark(const TouchEvent& event) {
    if (event.id > platform::noTouch) idToTargets[event.id] = {event.target, {}};
}

void TouchRecordMgr::eventTrack(const TouchEvent& event) {
    auto finger = idToTargets.find(event.id);
    if (finger == idToTargets.end()) return;
    finger->second.latest = event;
    finger->second.latest->target = finger->second.target;  // kept alive here; others may go
}

void TouchRecordMgr::forget(platform::TouchId id) { idToTargets.erase(id); }

TouchListener TouchRecordMgr::createFunctionListener(TouchListener listener, Compare filter) {
    return [this, listener = std::move(listener), filter = std::move(filter)](TouchEvent& event) {
        if (event.phase == TouchPhase::began) mark(event);
        eventTrack(event);
        return (!filter || getTargetTouchCount(nullptr, filter) < 2) && listener(event);
    };
}

std::vector<const TouchRecordMgr::Finger*> TouchRecordMgr::fingersOn(const platform::DisplayObject* target,
                                                                     const Compare& compare) const {
    std::vector<const Finger*> found;
    for (const auto& [id, finger] : idToTargets)
        if (compare ? compare(finger.target, target) : finger.target == target) found.push_back(&finger);
    return found;
}

int TouchRecordMgr::getTargetTouchCount(const platform::DisplayObject* target, const Compare& compare) const {
    return static_cast<int>(fingersOn(target, compare).size());
}

std::vector<TouchEvent> TouchRecordMgr::getTargetTouchEvents(const platform::DisplayObject* target,
                                                             const Compare& compare) const {
    std::vector<TouchEvent> events;
    for (const Finger* finger : fingersOn(target, compare))
        if (finger->latest) events.push_back(*finger->latest);
    return events;
}

void TouchRecordMgr::showTouches() {
    auto text = platform::stage()->add<platform::Text>("TOUCHES:0", platform::TextOptions{.size = 60});
    text->setFillColor({1, 0, 0, 1});
    text->setPosition(screen::R - 250, screen::T + 80);
    platform::programEvents().listen<platform::FrameEvent>(this, [this, text] {
        text->setText("TOUCHES:" + std::to_string(getAllTouchCount()));
        text->toFront();
    });
}

}  // namespace lib
