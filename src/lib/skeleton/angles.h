#pragma once

#include <cmath>

namespace lib::skeleton {

constexpr double pi = 3.14159265358979323846;
constexpr double toRadians = pi / 180;
constexpr double toDegrees = 180 / pi;

// The same direction, told as an angle from -180 up to, but not including, 180.
inline double wrapDegrees(double degrees) {
    return degrees - (16384 - std::floor(16384.499999999996 - degrees / 360)) * 360;
}

inline double angleOf(double x, double y) { return std::atan2(y, x) * toDegrees; }

}  // namespace lib::skeleton
