#include "app/ui/scene_build/scripts/shapes/common.h"

#include "lib/polygon/pairkit.h"

namespace app::parts::common {

using platform::Point;

bool pointInTriangle(Point p, Point a, Point b, Point c) {
    constexpr double rounding = 1e-6;  // what lies on an edge lies within, wherever the two are
    auto isSameSide = [p](Point corner, Point from, Point to) {
        const Point edge = to - from;
        const double side = lib::pairkit::det(edge, corner - from);
        return lib::pairkit::det(edge, p - from) * side >= -rounding * std::hypot(edge.x, edge.y) * std::abs(side);
    };
    return isSameSide(a, b, c) && isSameSide(b, a, c) && isSameSide(c, a, b);
}

double calcArcLength(double diameter) { return std::clamp(M_PI * diameter / 32, 16.0, 150.0); }

}  // namespace app::parts::common
