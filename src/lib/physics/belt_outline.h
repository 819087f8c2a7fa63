#pragma once

#include <vector>

#include "platform/basics/geometry.h"

// The line of a belt: once around two pulleys of any size. All of it is plain arithmetic.
namespace lib {

struct Capsule {
    platform::Point centre;
    double w = 0;           // over all, from the outer edge of pulley A to that of pulley B
    double ra = 0, rb = 0;  // diameters of the pulleys; A stands on the left before turning
    double angle = 0;       // degrees, clockwise

    double th() const { return w - ra / 2 - rb / 2; }  // between the middles of the pulleys
};

// Points along the belt, clockwise on the screen and evenly spaced: `spacing` apart, or a little more or less so that
// the loop closes. Their number is a multiple of `interval`.
std::vector<platform::Point> genOutline(const Capsule& capsule, double spacing, int interval = 1);

// A simpler one: its runs go from top to top and from bottom to bottom, and its points are not evenly spaced.
std::vector<platform::Point> genLevelOutline(const Capsule& capsule, double spacing);

// How far a point lies from the belt's line: less than 0 inside.
double distanceToBelt(platform::Point p, const Capsule& capsule);

}  // namespace lib
