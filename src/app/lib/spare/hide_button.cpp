#include "app/lib/spare/hide_button.h"

#include "app/lib/widget_helper.h"
#include "lib/graphics/display_ext.h"
#include "lib/system/timer_manager.h"

namespace app {

using platform::Field;
using platform::TouchEvent;
using platform::TouchPhase;

HideButton::HideButton(platform::DisplayObject* target, Params given) : Component(target), params(std::move(given)) {
    moveOut(0);
    target->setPosition(params.hide);
}

HideButton::~HideButton() = default;

void HideButton::enable() {
    listenToTouches(target(), this);
    if (!params.timerMgr || !params.touchHide || tiedTouchAgent) return;
    tiedTouchAgent = addScreenHiddenDetect({target()}, [this] { timeOutCount = params.hideTime; });
}

void HideButton::disable() {
    if (target()) target()->unlisten<TouchEvent>(this);
    if (timer) timer->cancel();
    timer = nullptr;
    if (auto agent = std::exchange(tiedTouchAgent, nullptr)) agent->removeSelf();
}

bool HideButton::moveIn() {
    const bool hasMoved = lib::objectTransIn(target(), {{{Field::x, params.appear.x}, {Field::y, params.appear.y}}, nullptr,
                                                        {.time = params.time, .onComplete = params.onAppearComplete}});
    if (hasMoved && params.onAppear) params.onAppear();
    return hasMoved;
}

bool HideButton::moveOut(double time) {
    const bool hasMoved = lib::objectTransOut(target(), {{{Field::x, params.hide.x}, {Field::y, params.hide.y}}, nullptr,
                                                         {.time = time, .onComplete = params.onHideComplete}});
    if (hasMoved && params.onHide) params.onHide();
    return hasMoved;
}

bool HideButton::touch(TouchEvent& event) {
    if (event.phase != TouchPhase::began) return false;
    if (!params.timerMgr) {
        if (!moveIn()) moveOut(params.time);
        return false;
    }
    if (params.touchHide) timeOutCount = 0;
    if (moveIn()) countDown();
    return true;
}

void HideButton::appear() {
    TouchEvent event;
    touch(event);
}

void HideButton::countDown() {
    constexpr double interval = 16, counted = 20;
    if (timer) return;
    timeOutCount = 0;
    timer = params.timerMgr->setInterval(interval, [this] {
        timeOutCount += counted;
        if (timeOutCount <= params.hideTime) return;
        std::exchange(timer, nullptr)->cancel();
        moveOut(params.time);
    });
}

void HideButton::pauseHide() {
    if (timer) timer->pause();
}

void HideButton::resumeHide() {
    if (timer) timer->resume();
}

}  // namespace app
