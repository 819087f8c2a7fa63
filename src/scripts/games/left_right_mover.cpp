#include "scripts/games/left_right_mover.h"

#include <stdexcept>

namespace scripts {

using platform::FrameEvent;

LeftRightMover::LeftRightMover(platform::DisplayObject* target, Params given)
    : Component(target), params(std::move(given)), moveDir(params.facing) {
    if (!params.context) throw std::logic_error("a mover needs a context");
}

void LeftRightMover::enable() {
    platform::programEvents().listen<FrameEvent>(this, [this] {
        platform::Ref<LeftRightMover> kept(this);
        if (!params.context->paused && moveSpeed > 0) step();
    });
}

void LeftRightMover::disable() {
    platform::programEvents().unlisten<FrameEvent>(this);
    if (turnTransition) turnTransition->cancel();
    turnTransition = nullptr;
}

void LeftRightMover::step() {
    if (turnTransition || !target()) return;
    auto isThere = [](const std::function<bool()>& asked) { return asked && asked(); };
    auto isGone = [](const std::function<bool()>& asked) { return asked && !asked(); };
    if (!nearEdge) {
        if (moveDir > 0 && isThere(params.isArrivedRightEdge)) onEnterEdge(1);
        else if (moveDir < 0 && isThere(params.isArrivedLeftEdge)) onEnterEdge(-1);
    } else {
        if (moveDir < 0 && isGone(params.isArrivedRightEdge)) onLeaveEdge(1);
        else if (moveDir > 0 && isGone(params.isArrivedLeftEdge)) onLeaveEdge(-1);
    }
    if (!target()) return;
    target()->translate(moveSpeed * moveDir, 0);
    onMoving();
}

void LeftRightMover::onEnterEdge(int which) {
    edge = which;
    nearEdge = true;
    if (!events.hasListener<EnterEdge>()) return turnDir(-which);
    EnterEdge event{which};
    events.dispatchToAll(event);
}

void LeftRightMover::onLeaveEdge(int which) {
    nearEdge = false;
    LeaveEdge event{which};
    events.dispatchToAll(event);
}

void LeftRightMover::onMoving() {
    Moving event{nearEdge};
    events.dispatchToAll(event);
}

void LeftRightMover::move(double speed, int dir) {
    moveSpeed = speed;
    if (dir != 0) moveDir = dir;
}

void LeftRightMover::turnDir(int dir) {
    if (turnTransition || !target()) return;
    if (dir == 0) dir = -moveDir;
    if (dir == moveDir) return;
    const double goal = dir * std::abs(target()->xScale()) * params.facing;
    if (goal == 0) throw std::logic_error("an object without a width can't turn");
    moveDir = dir;
    turnTransition = params.context->transMgr.add(
        target(), {{platform::Field::xScale, goal}},
        {.time = 200, .onComplete = [self = platform::Weak<LeftRightMover>(this)] {
             if (self) self->turnTransition = nullptr;
         }});
}

void LeftRightMover::turnDirToScreenPosition(platform::Point point) {
    if (params.whichDir) turnDir(params.whichDir(point));
}

void LeftRightMover::turnDirToObject(const platform::DisplayObject& other) {
    turnDirToScreenPosition(other.localToContent({}));
}

}  // namespace scripts
