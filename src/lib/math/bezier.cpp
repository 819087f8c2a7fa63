#include "lib/math/bezier.h"

#include "lib/math/mathlib.h"

namespace lib::bezier {
namespace {

template <class Curve>
std::vector<Point> take(int count, Curve curve) {
    std::vector<Point> samples;
    for (int i = 0; i < count; ++i) samples.push_back(curve(static_cast<double>(i) / count));
    return samples;
}

}  // namespace

std::vector<Point> sample(Point p0, Point p1, int count) {
    return take(count, [=](double t) { return pairkit::lerp(t, p0, p1); });
}

std::vector<Point> sample(Point p0, Point p1, Point p2, int count) {
    return take(count, [=](double t) { return p0 * ((1 - t) * (1 - t)) + p1 * (2 * t * (1 - t)) + p2 * (t * t); });
}

std::vector<Point> sample(Point p0, Point p1, Point p2, Point p3, int count) {
    return take(count, [=](double t) { return math::cubicBezierCurve(p0, p1, p2, p3, t); });
}

}  // namespace lib::bezier
