#pragma once

#include <cstdint>
#include <vector>

#include "lib/polygon/pairkit.h"

namespace lib {

// The closed line around the largest opaque shape of a picture (RGBA bytes, top row first), in its pixels from the
// upper left corner, clockwise. It may leave the shape's edge by `tolerance` pixels. Empty when nothing is opaque.
std::vector<Point> traceOutline(const std::uint8_t* rgba, int width, int height, double tolerance);

}  // namespace lib
