#pragma once

#include <map>
#include <vector>

#include "platform/input/touch.h"

namespace platform {

// Where fingers and the mouse come in, from the window or from a script: makes touches of them, and taps where a finger
// only touched.
class TouchInput {
public:
    void finger(TouchPhase phase, TouchId id, double x, double y);
    void cancelAll();

    // A mouse may tell of a thousand moves a second, but controls read a finger's speed from single moves. So they come
    // at the pace of the ticks: one a tick, and several after a slow frame.
    void follow(TouchId id, double x, double y);
    void pass(double ticks) { ticksPassed += ticks; }
    void deliverMoves();

private:
    struct Finger {
        Point start;
        Point last;
        double since = 0;
        double farthest = 0;  // from where it came down
        std::vector<Point> way;  // not delivered yet
        bool hasMoved = false;
    };
    void deliverMoves(TouchId id);
    using Taker = std::optional<Weak<DisplayObject>>;
    void tap(Point at, const Taker& taker);
    void slowTap(Point at, const Taker& taker);

    std::map<TouchId, Finger> down;
    Point lastTap;
    double lastTapTime = -1e9;
    int numTaps = 0;
    double ticksPassed = 0;  // since the last moves were delivered
};

TouchInput& touchInput();

}  // namespace platform
