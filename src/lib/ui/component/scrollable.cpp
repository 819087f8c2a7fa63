#include "lib/ui/component/scrollable.h"

#include "lib/collections/helper.h"
#include "lib/screen.h"
#include "lib/system/timer_manager.h"
#include "lib/system/touch_manager.h"
#include "lib/system/transition_manager.h"
#include "lib/ui/component/tap.h"

namespace lib {

using platform::DisplayObject;
using platform::TouchEvent;
using platform::TouchPhase;

namespace {

constexpr double followsBeyondEnd = 0.4;  // of the finger's way
constexpr double glidesBeyondEnd = 0.05;
constexpr double glideLoss = 0.03;        // of the first speed, each step
constexpr double glidePeriod = 10;        // ms; in practice every frame
constexpr double snapTime = 200;

}  // namespace

Scrollable::Scrollable(DisplayObject* target, Params params)
    : Component(target),
      padding(params.padding ? params.padding : std::make_shared<Padding>()),
      initPosX(target->x()),
      initPosY(target->y()),
      initW(params.initW),
      initH(params.initH),
      isScrollable(params.isScrollable),
      axis(params.mode),
      ownTimers(params.timerMgr ? nullptr : std::make_unique<TimerManager>()),
      ownTransitions(params.transMgr ? nullptr : std::make_unique<TransitionManager>()),
      timerMgr(params.timerMgr ? params.timerMgr : ownTimers.get()),
      transMgr(params.transMgr ? params.transMgr : ownTransitions.get()),
      touchCallBack(std::move(params.touchCallBack)),
      onAfter(std::move(params.onAfter)) {}

Scrollable::~Scrollable() = default;

void Scrollable::enable() { touchManager().registerObject(target(), this); }

void Scrollable::disable() {
    touchManager().unregister(target(), this);
    fingers = {};
    if (target() && target()->isRemoved()) stopGlide();
}

void Scrollable::setScrollable(bool value) {
    isScrollable = value;
    if (value) return;
    const DragFingers held = std::exchange(fingers, {});
    for (const auto& [id, finger] : held.all())
        if (touchManager().getFocusTarget(id) == target()) touchManager().unsetFocus(id);
}

bool Scrollable::touch(TouchEvent& event) {
    if (!isScrollable) return false;
    if (touchCallBack) touchCallBack(event);
    if (event.phase == TouchPhase::began) {
        take(event);
        return true;
    }
    if (!event.isFocused) {  // a cell has let it go
        if (event.phase != TouchPhase::moved && stepOfFlick(event) == 0) return false;
        take(event);
    }
    if (event.phase == TouchPhase::moved) {
        if (!isShown()) return false;
        drag(event);
    } else {
        lift(event);
    }
    return true;
}

void Scrollable::take(const TouchEvent& event) {
    fingers.add(event);
    touchManager().setFocus(target(), event.id);
    speed = 0;
    stopGlide();
}

void Scrollable::drag(const TouchEvent& event) {
    const Point onScreen = fingers.move(event);
    if (onScreen == Point{}) return;
    platform::Group* parent = target()->parent();
    Point way = parent->contentToLocal(onScreen) - parent->contentToLocal({});
    double step = axis == Axis::horizontal ? way.x : way.y;

    speed = speedAfter(step);
    if (hasGap(edges())) step *= followsBeyondEnd;
    moveBy(step);
    lastMove = platform::now();
}

double Scrollable::speedAfter(double step) {
    const double r = screen::RW / screen::W;
    return sign(step) * clamp(std::abs(0.8 * step), 10 * r, 180 * r);
}

// How far a finger that was only here for a moment has gone along the strip, a tick. 0 when it meant something else.
double Scrollable::stepOfFlick(const TouchEvent& event) const {
    constexpr double quick = 150;
    const double time = event.time - event.timeStart;
    double along = event.x - event.xStart, across = event.y - event.yStart;
    if (axis == Axis::vertical) std::swap(along, across);
    if (event.phase != TouchPhase::ended || time > quick) return 0;
    if (std::abs(along) <= std::max(std::abs(across), platform::tapReach)) return 0;
    return along * platform::tickMs / std::max(time, platform::tickMs);
}

void Scrollable::lift(TouchEvent& event) {
    touchManager().unsetFocus(event.id);
    fingers.remove(event.id);
    if (!isShown()) return;
    if (!fingers.isMoving()) {
        if (lastMove < event.timeStart) speed = speedAfter(stepOfFlick(event));  // a cell has kept the finger till now
        else if (platform::now() - lastMove > restTime) speed = 0;
        if (speed != 0) glide();
        closeGap(false);
    }
    Tap::touchHasEnded(event.id);
    if (onAfter) onAfter(event);
}

void Scrollable::snap() {
    if (!isShown()) return;
    speed = 0;
    closeGap(true);
}

void Scrollable::stop() {
    if (isShown() && !hasGap(edges())) stopGlide();
}

bool Scrollable::fits() const { return isShown() && fits(edges()); }

bool Scrollable::fits(const Edges& now) const {
    const double length = now.last - now.first;
    return std::floor(now.windowFirst + length + padding->leading + padding->trailing) < now.windowLast;
}

void Scrollable::glide() {
    stopGlide();
    glideSpeed = speed;
    double decrement = glideLoss * speed;
    slideAuto = timerMgr->setInterval(glidePeriod, [self = platform::Weak(this), decrement] {
        platform::Ref<Scrollable> kept(self.get());
        if (kept) kept->glideStep(decrement);
    });
}

void Scrollable::glideStep(double decrement) {
    if (!isShown()) return stopGlide();
    moveBy(hasGap(edges()) ? glideSpeed * glidesBeyondEnd : glideSpeed);
    glideSpeed -= decrement;
    if (glideSpeed * decrement > 0 && !equalToZero(glideSpeed)) return;

    stopGlide();
    const Edges now = edges();
    if (now.first - padding->leading > now.windowFirst) moveTo(startPosition());
    else if (now.last + padding->trailing < now.windowLast) moveTo(endPosition());
}

void Scrollable::turn(double way) {
    if (!isScrollable || !isShown() || fits()) return;
    const double present = axis == Axis::horizontal ? target()->x() : target()->y();
    const double from = turning && !turning->hasEnded() ? turningTo : present;
    stopGlide();
    transMgr->cancel(target());
    turningTo = clamp(from - way, endPosition(), startPosition());
    turning = moveTo(turningTo);
}

void Scrollable::stopGlide() {
    if (turning) turning->cancel();
    timerMgr->clearTimer(slideAuto);
    slideAuto = nullptr;
}

bool Scrollable::hasGap(const Edges& now) const {
    return now.first - padding->leading > now.windowFirst || now.last + padding->trailing < now.windowLast;
}

void Scrollable::closeGap(bool byProgram) {
    Edges now = edges();
    bool hasGapAtStart = std::floor(now.first - padding->leading) > now.windowFirst;
    bool hasGapAtEnd = std::floor(now.last + padding->trailing) < now.windowLast;
    if (!hasGapAtStart && !hasGapAtEnd) return;

    bool toStart = fits(now) || (hasGapAtStart && !byProgram);
    stopGlide();
    transMgr->cancelAll();
    moveTo(toStart ? startPosition() : endPosition());
}

Scrollable::Edges Scrollable::edges() const {
    const platform::Bounds content = target()->boundsInParent(), window = target()->parent()->localBounds();
    if (axis == Axis::horizontal) return {content.xMin, content.xMax, window.xMin, window.xMax};
    return {content.yMin, content.yMax, window.yMin, window.yMax};
}

void Scrollable::moveBy(double step) {
    if (axis == Axis::horizontal) target()->translate(step, 0);
    else target()->translate(0, step);
}

platform::TransitionRef Scrollable::moveTo(double position) {
    platform::Field field = axis == Axis::horizontal ? platform::Field::x : platform::Field::y;
    return transMgr->add(target(), {{field, position}}, {.time = snapTime, .easing = platform::ease::outQuad});
}

double Scrollable::startPosition() const {
    return (axis == Axis::horizontal ? initPosX : initPosY) + padding->leading;
}

double Scrollable::endPosition() const {
    return (axis == Axis::horizontal ? initPosX - initW : initPosY - initH) - padding->trailing;
}

}  // namespace lib
