#pragma once

#include <deque>
#include <vector>

#include "platform/display/shapes.h"

namespace app {

// A first try at the ribbon behind a marble, kept to compare ways of drawing one (the game's own is lib::TrailRenderer).

// How a ribbon is built along its points.
struct RibbonStyle {
    double width = 32;
    bool isMitred = true;          // else every corner is cut square to the way that leads there
    bool breaksAtTurns = false;    // a turn back ends the ribbon, which goes on anew
    bool endsBeforeLast = false;   // the last point only tells the direction
    double ramp = 1024;            // units from the tail until it is opaque...
    bool isFading = true;          // ... or half as opaque all over
};
// nullptr with fewer than two places.
platform::Ref<platform::Mesh> newRibbon(std::vector<platform::Point> points, const RibbonStyle& style);

// Makes evenly spaced points along a smooth line through those where something was, and forgets the old ones.
class RibbonPath {
public:
    struct Sample {
        platform::Point point;
        double time;
    };
    static constexpr double spacing = 16, fadeTime = 1000, leastRamp = 1024;

    void addPoint(platform::Point point) { pointsQueue.push_back(point); }
    void calculateEvenlySpacePoints2(double time);  // what the newest points add; the oldest one is done with
    std::vector<platform::Point> calculateEvenlySpacePoints() const;  // all at once
    void trailDisappearing(double time);

    std::vector<platform::Point> points() const;  // the evenly spaced ones, the oldest first
    std::deque<platform::Point> pointsQueue;
    std::deque<Sample> evenlySpacedPointsQueue;
    double ramp = leastRamp;
};

}  // namespace app
