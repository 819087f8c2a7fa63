#include "lib/ui/views/vertical_list_touch.h"

#include "lib/collections/helper.h"
#include "lib/system/timer_manager.h"
#include "lib/system/transition_manager.h"
#include "lib/ui/component/pull_out.h"
#include "lib/ui/component/tap.h"

namespace lib {

using platform::DisplayObject;
using platform::TouchEvent;
using platform::TouchId;
using platform::TouchPhase;

namespace {

constexpr double scrollDistance = 80;
constexpr double pullAngle = 75;     // up or down from straight to the right

}  // namespace

void VerticalListTouch::listenTo(platform::Group* content) {
    content->listen<TouchEvent>(this, [this](TouchEvent& event) { return touch(event); });
}

void VerticalListTouch::listenToCard(DisplayObject* card) {
    card->listen<TouchEvent>(this, [this, card](TouchEvent& event) { return touchCard(card, event); });
}

bool VerticalListTouch::touchCard(DisplayObject* card, TouchEvent& event) {
    if (!list.isDragable || list.isRolling) return false;
    if (event.phase == TouchPhase::began) focusChild = card;
    if (event.phase != TouchPhase::moved || state != State::pulling) return false;
    state = State::idle;
    platform::touches().setFocus(nullptr, event.id);
    list.createNewItem(card, event);
    return true;
}

bool VerticalListTouch::touch(TouchEvent& event) {
    if (list.onAllTouchCallback) list.onAllTouchCallback(event);
    if (event.phase == TouchPhase::began) {
        lastY = event.y;
        speed = 0;
        state = State::undecided;
        platform::touches().setFocus(list.content, event.id);
        stopGlide();
        return true;
    }
    if (state != State::undecided && state != State::scrolling) return false;
    if (event.phase != TouchPhase::moved) release(event.id);
    else if (state == State::undecided) decide(event);
    else scroll(event.y);
    return true;
}

void VerticalListTouch::decide(const TouchEvent& event) {
    Point start{event.xStart, event.yStart}, finger{event.x, event.y};
    bool scrolls = list.isListScrollable();
    if (lengthOf(start, finger) <= (scrolls ? scrollDistance : PullOut::shortPull)) return;
    bool mayPull = !scrolls || std::abs(angleOf(start, finger)) <= pullAngle;
    if (mayPull && focusChild) {
        state = State::pulling;
        platform::touches().setFocus(focusChild.get(), event.id);
    } else if (scrolls) {
        state = State::scrolling;
        lastY = event.y;
    }
    focusChild = {};
}

void VerticalListTouch::scroll(double y) {
    if (!list.isListScrollable()) return;
    double step = y - lastY;
    speed = sign(step) * clamp(std::abs(0.8 * step), 10, 180);
    Gaps open = gaps(*list.padding);
    if (open.atStart || open.atEnd) step *= 0.4;
    list.content->translate(0, step);
    lastY = y;
    lastMove = platform::now();
}

void VerticalListTouch::release(TouchId id) {
    state = State::idle;
    focusChild = {};
    platform::touches().setFocus(nullptr, id);
    if (list.isListScrollable()) {
        if (speed != 0 && platform::now() - lastMove <= Scrollable::restTime) glide();
        closeGap();
    }
    Tap::touchHasEnded(id);
}

void VerticalListTouch::glide() {
    stopGlide();
    slideAuto = list.timerMgr->setInterval(10, [this, decrement = 0.03 * speed] {
        if (!glideStep(decrement)) stopGlide();
    });
}

bool VerticalListTouch::glideStep(double decrement) {
    if (!list.content->parent() || !list.parent()) return false;
    Gaps open = gaps(*list.padding);
    list.content->translate(0, open.atStart || open.atEnd ? 0.05 * speed : speed);
    speed -= decrement;
    if (speed * decrement > 0 && !equalToZero(speed)) return true;
    closeGap();
    return false;
}

void VerticalListTouch::stopGlide() {
    list.timerMgr->clearTimer(slideAuto);
    slideAuto = nullptr;
}

void VerticalListTouch::closeGap() {
    Gaps open = gaps(*list.padding);
    if (!open.atStart && !open.atEnd) return;
    stopGlide();
    list.transMgr->cancelAll();
    double beyond = list.content->height() - list.listHeight;
    double to = open.atStart ? list.restPosition.y + list.padding->leading
                             : list.restPosition.y - beyond - list.padding->trailing;
    list.transMgr->add(list.content.get(), {{platform::Field::y, to}},
                       {.time = 200, .easing = platform::ease::outQuad});
}

VerticalListTouch::Gaps VerticalListTouch::gaps(const Padding& padding) const {
    const platform::Bounds& box = list.content->localBounds();
    double top = list.content->y() + box.yMin, bottom = list.content->y() + box.yMax;
    return {top - padding.leading > -list.listHeight / 2, bottom + padding.trailing < list.listHeight / 2};
}

}  // namespace lib
