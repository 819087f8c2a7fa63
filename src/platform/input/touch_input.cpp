#include "platform/input/touch_input.h"

#include <algorithm>
#include <cmath>

#include "platform/program/loop.h"

namespace platform {

namespace {

// A finger that stays within these limits has tapped.
constexpr double tapTime = 500;   // ms
constexpr double nextTapTime = 350;
constexpr double slowTapReach = 64;  // however long it takes

// Where a window has room beside the picture, buttons may wait that nobody sees.
bool isInPicture(Point at) {
    constexpr double rounding = 1;
    const Screen& area = screen();
    return std::abs(at.x - area.originX - area.actualWidth / 2) <= area.actualWidth / 2 + rounding &&
           std::abs(at.y - area.originY - area.actualHeight / 2) <= area.actualHeight / 2 + rounding;
}

}  // namespace

void TouchInput::finger(TouchPhase phase, TouchId id, double x, double y) {
    deliverMoves(id);
    auto known = down.find(id);
    if (phase == TouchPhase::began) {
        if (known != down.end()) finger(TouchPhase::cancelled, id, x, y);
        if (!isInPicture({x, y})) return;
        down[id] = {{x, y}, {x, y}, now()};
    } else if (known == down.end()) {
        return;  // cancelled meanwhile
    } else {
        known->second.last = {x, y};
        known->second.farthest = std::max(known->second.farthest, distance(known->second.start, {x, y}));
    }

    Finger finger = down[id];
    if (phase == TouchPhase::ended || phase == TouchPhase::cancelled) down.erase(id);

    TouchEvent event;
    event.phase = phase;
    event.id = id;
    event.x = x;
    event.y = y;
    event.time = now();
    const auto taker = touches().taker(id);
    touches().dispatch(event);
    if (phase != TouchPhase::ended) return;
    if (finger.farthest <= tapReach && now() - finger.since <= tapTime) tap({x, y}, taker);
    else if (finger.farthest <= slowTapReach) slowTap(finger.start, taker);
}

void TouchInput::follow(TouchId id, double x, double y) {
    if (auto known = down.find(id); known != down.end()) known->second.way.push_back({x, y});
}

// A finger that is lifted soon after a tick has gone only a part of its next step. That part is left out: it would look
// as if the finger had stopped.
void TouchInput::deliverMoves(TouchId id) {
    auto known = down.find(id);
    if (known == down.end() || known->second.way.empty()) return;
    const std::vector<Point> way = std::exchange(known->second.way, {});
    const long fewest = std::exchange(known->second.hasMoved, true) ? 0 : 1;
    const long moves = std::clamp(std::lround(ticksPassed), fewest, static_cast<long>(way.size()));
    for (long i = 1; i <= moves; ++i) {
        const Point& to = way[i * way.size() / moves - 1];
        finger(TouchPhase::moved, id, to.x, to.y);
    }
}

void TouchInput::deliverMoves() {
    if (std::lround(ticksPassed) < 1) return;
    for (const auto& [id, finger] : std::map(down)) deliverMoves(id);
    ticksPassed = 0;
}

void TouchInput::slowTap(Point at, const Taker& taker) {
    SlowTapEvent event;
    event.x = at.x;
    event.y = at.y;
    event.time = now();
    event.taker = taker;
    touches().dispatchSlowTap(event);
}

void TouchInput::tap(Point at, const Taker& taker) {
    bool continues = now() - lastTapTime <= nextTapTime && distance(lastTap, at) <= tapReach;
    numTaps = continues ? numTaps + 1 : 1;
    lastTap = at;
    lastTapTime = now();
    TapEvent event;
    event.x = at.x;
    event.y = at.y;
    event.numTaps = numTaps;
    event.time = now();
    event.taker = taker;
    touches().dispatchTap(event);
}

void TouchInput::cancelAll() {
    std::vector<std::pair<TouchId, Point>> fingers;
    for (const auto& [id, finger] : down) fingers.push_back({id, finger.last});
    for (const auto& [id, at] : fingers) finger(TouchPhase::cancelled, id, at.x, at.y);
}

TouchInput& touchInput() {
    static TouchInput input;
    return input;
}

}  // namespace platform
