#pragma once

#include "platform/basics/geometry.h"

// Geometry that the shapes of parts share.
namespace app::parts::common {

bool pointInTriangle(platform::Point p, platform::Point a, platform::Point b, platform::Point c);  // edges count
// Length of the straight pieces that a round shape of this diameter is made of.
double calcArcLength(double diameter);

}  // namespace app::parts::common
