#include "platform/basics/geometry.h"

namespace platform {

Point unitVector(double degrees) {
    double turned = std::fmod(degrees, 360.0);
    if (turned == 0) return {1, 0};
    if (turned == 90 || turned == -270) return {0, 1};
    if (turned == 180 || turned == -180) return {-1, 0};
    if (turned == 270 || turned == -90) return {0, -1};
    double radians = turned * 3.14159265358979323846 / 180.0;
    return {std::cos(radians), std::sin(radians)};
}

Bounds Matrix::boxAround(const Bounds& box) const {
    Bounds seen;
    if (box.isEmpty) return seen;
    for (double x : {box.xMin, box.xMax})
        for (double y : {box.yMin, box.yMax}) seen.add(apply(Point{x, y}));
    return seen;
}

Matrix Matrix::placed(double x, double y, double degrees, double xScale, double yScale) {
    Point along = unitVector(degrees);  // exact, so that a beam standing upright has straight bounds
    return {along.x * xScale, along.y * xScale, -along.y * yScale, along.x * yScale, x, y};
}

}  // namespace platform
