#include "app/ui/scene_build/scripts/shapes/common.h"

#include "lib/polygon/pairkit.h"

namespace app::parts::common {

using platform::Point;

bool pointInTriangle(Point p, Point a, Point b, Point c) {
    auto isSameSide = [p](Point corner, Point from, Point to) {
        return lib::pairkit::det(to - from, p - from) * lib::pairkit::det(to - from, corner - from) >= 0;
    };
    return isSameSide(a, b, c) && isSameSide(b, a, c) && isSameSide(c, a, b);
}

double calcArcLength(double diameter) { return std::clamp(M_PI * diameter / 32, 16.0, 150.0); }

}  // namespace app::parts::common
