#pragma once

#include <vector>

#include "lib/polygon/pairkit.h"

namespace lib {

// The convex hull, clockwise on the screen, ending with the leftmost point. Empty for fewer than 3 points.
std::vector<Point> jarvis(const std::vector<Point>& points);

}  // namespace lib
