#include "lib/math/bezier.h"

#include <stdexcept>

#include "lib/math/mathlib.h"
#include "platform/display/shapes.h"

namespace lib::bezier {
namespace {

bool showsSamples = false;

template <class Curve>
std::vector<Point> take(int count, Curve curve) {
    std::vector<Point> samples;
    for (int i = 0; i < count; ++i) {
        samples.push_back(curve(static_cast<double>(i) / count));
        if (showsSamples) platform::stage()->add<platform::Circle>(10)->setPosition(samples.back());
    }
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

void setDebug(bool isOn) { showsSamples = isOn; }

}  // namespace lib::bezier

namespace lib {

Bezier::Bezier(const std::vector<double>& flat) : points(math::tableToPoints(flat)) {}

std::vector<double> Bezier::controlPolygon(int from, int to) const {
    const int last = to > 0 ? std::min(to, degree() + 1) : degree() + 1;
    std::vector<double> flat;
    for (int i = std::max(from, 1); i <= last; ++i) flat.insert(flat.end(), {points[i - 1].x, points[i - 1].y});
    return flat;
}

void Bezier::translate(double dx, double dy) {
    for (Point& p : points) p = p + Point{dx, dy};
}

// Between every two neighbours lies a point of the next row, until one is left: the curve's own.
Bezier::Halves Bezier::split(double t) const {
    if (!(t >= 0 && t <= 1)) throw std::out_of_range("t must be in the range [0:1]");
    Halves halves;
    for (std::vector<Point> row = points; !row.empty(); row.pop_back()) {
        halves.left.push_back(row.front());
        halves.right.push_back(row.back());
        for (std::size_t i = 0; i + 1 < row.size(); ++i) row[i] = pairkit::lerp(t, row[i], row[i + 1]);
    }
    std::reverse(halves.right.begin(), halves.right.end());
    return halves;
}

Point Bezier::eval(double t) const {
    const Halves halves = split(t);
    return halves.left.empty() ? Point{} : halves.left.back();
}

void Bezier::degreeUp() {
    if (points.empty()) return;
    const double count = static_cast<double>(points.size());
    std::vector<Point> raised{points.front()};
    for (std::size_t i = 1; i < points.size(); ++i)
        raised.push_back(pairkit::lerp(static_cast<double>(i) / count, points[i], points[i - 1]));
    raised.push_back(points.back());
    points = std::move(raised);
}

void Bezier::subdivide(double t) {
    Halves halves = split(t);
    points = std::move(halves.left);
    points.insert(points.end(), halves.right.begin(), halves.right.end());
}

Bezier Bezier::derivation() const {
    std::vector<Point> steps;
    for (std::size_t i = 0; i + 1 < points.size(); ++i) steps.push_back((points[i + 1] - points[i]) * degree());
    return Bezier(std::move(steps));
}

std::vector<double> Bezier::polygon(int n) const {
    // Each part is a curve of its own: taken for one, the whole list would be another curve.
    std::vector<Bezier> parts{*this};
    for (; n > 0; --n) {
        std::vector<Bezier> finer;
        for (const Bezier& part : parts) {
            Halves halves = part.split(0.5);
            finer.push_back(Bezier(std::move(halves.left)));
            finer.push_back(Bezier(std::move(halves.right)));
        }
        parts = std::move(finer);
    }
    std::vector<double> flat;
    for (const Bezier& part : parts) {
        const std::vector<double> own = part.controlPolygon();
        flat.insert(flat.end(), own.begin(), own.end());
    }
    return flat;
}

}  // namespace lib
