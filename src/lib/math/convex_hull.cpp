#include "lib/math/convex_hull.h"

namespace lib {

std::vector<Point> jarvis(const std::vector<Point>& points) {
    std::size_t n = points.size(), left = 0;
    if (n < 3) return {};
    for (std::size_t i = 1; i < n; ++i)
        if (points[i].x < points[left].x) left = i;

    std::vector<Point> hull;
    std::size_t p = left;
    do {
        std::size_t q = (p + 1) % n;
        for (std::size_t i = 0; i < n; ++i)
            if (pairkit::det(points[i] - points[p], points[q] - points[i]) > 0) q = i;
        hull.push_back(points[q]);
        p = q;
    } while (p != left && hull.size() < n);  // repeated points could otherwise go round for ever
    return hull;
}

}  // namespace lib
