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
        if (event.phase == TouchPhase::began) mark(event);
    });
    platform::programEvents().listen<platform::FingerGoneEvent>(
        this, [this](platform::FingerGoneEvent& gone) { forget(gone.id); });
    if (debug) showTouches();
}

void TouchRecordMgr::mark(const TouchEvent& event) {
    if (event.id > platform::noTouch) idToTargets[event.id] = event.target;
}

void TouchRecordMgr::forget(platform::TouchId id) { idToTargets.erase(id); }

TouchListener TouchRecordMgr::createFunctionListener(TouchListener listener) {
    return [this, listener = std::move(listener)](TouchEvent& event) {
        if (event.phase == TouchPhase::began) mark(event);
        return listener(event);
    };
}

int TouchRecordMgr::getTargetTouchCount(const platform::DisplayObject* target) const {
    return static_cast<int>(std::count_if(idToTargets.begin(), idToTargets.end(),
                                          [target](const auto& each) { return each.second == target; }));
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
