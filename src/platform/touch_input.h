#pragma once

#include <map>

#include "platform/touch.h"

namespace platform {

// Where fingers and the mouse come in, from the window or from a script: makes touches of them, and taps where a finger
// only touched.
class TouchInput {
public:
    void finger(TouchPhase phase, TouchId id, double x, double y);
    void cancelAll();

private:
    struct Finger {
        Point start;
        Point last;
        double since = 0;
        bool mayTap = true;
    };
    void tap(const Finger& finger, double x, double y);

    std::map<TouchId, Finger> down;
    Point lastTap;
    double lastTapTime = -1e9;
    int numTaps = 0;
};

TouchInput& touchInput();

}  // namespace platform
