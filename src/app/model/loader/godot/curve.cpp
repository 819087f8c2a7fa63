/*
 * Turns the knots of a cubic Bézier line into evenly spaced points, in two separate ways. Baking
 * stores points that interpolateBaked then looks up by distance, so bake has to run first; until
 * then the length is 0 and there is no point to return. edgePoints works straight from the knots
 * and needs no baking.
 */
#include "app/model/loader/godot/curve.h"

#include "lib/math/mathlib.h"

namespace app {

using lib::pairkit::dist;
using lib::pairkit::lerp;
using platform::Json;
using platform::Point;

namespace {

constexpr std::size_t mostPoints = 100000;  // of a curve whose file wants them too close

// Yields a at t 0 and b at t 1; the outer two points just bend the way between.
Point catmullRom(Point before, Point a, Point b, Point after, double t) {
    return a + ((b - before) * t + (before * 2 - a * 5 + b * 4 - after) * (t * t) +
                (a * 3 - before - b * 3 + after) * (t * t * t)) *
                   0.5;
}

}  // namespace

Curve::Curve(const Json& record) : bakeInterval(record.value("spacing", 32.0)) {
    // The spacing is a divisor later on, so it must be above 0.
    if (bakeInterval <= 0) bakeInterval = 32;
    for (const Json& each : record.value("curve", Json::array())) {
        auto numbers = each.get<std::vector<double>>();
        // Numbers left out become 0, so a point given as [x, y] has no handles.
        numbers.resize(6);
        points.push_back({{numbers[0], numbers[1]}, {numbers[2], numbers[3]}, {numbers[4], numbers[5]}});
    }
}

Point Curve::on(std::size_t segment, double t) const {
    const Knot &from = points[segment], &to = points[segment + 1];
    return lib::math::cubicBezierCurve(from.at, from.at + from.out, to.at + to.in, to.at, t);
}

void Curve::bake() {
    bakedPoints.clear();
    bakedMaxOfs = 0;
    if (points.empty()) return;
    bakedPoints.push_back(points.front().at);
    if (points.size() == 1) return;
    for (std::size_t segment = 0; segment + 1 < points.size(); ++segment) {
        // Steps t by 0.1 until a step leads further than the interval from the last baked point,
        // then halves that step ten times to find the spot. Distance is measured straight, and
        // carries on across knots.
        for (double t = 0; t < 1 && bakedPoints.size() < mostPoints;) {
            const double next = std::min(t + 0.1, 1.0);
            if (dist(bakedPoints.back(), on(segment, next)) <= bakeInterval) {
                t = next;
                continue;
            }
            double low = t, high = next;
            Point found;
            for (int halving = 0; halving < 10; ++halving) {
                t = (low + high) / 2;
                found = on(segment, t);
                (dist(bakedPoints.back(), found) > bakeInterval ? high : low) = t;
            }
            bakedPoints.push_back(found);
            t = (low + high) / 2;
        }
    }
    const double rest = dist(bakedPoints.back(), points.back().at);
    bakedMaxOfs = static_cast<double>(bakedPoints.size() - 1) * bakeInterval + rest;
    bakedPoints.push_back(points.back().at);
}

std::optional<Point> Curve::interpolateBaked(double offset, bool isCubic) const {
    if (bakedPoints.empty()) return {};
    // Written as a negation so that NaN also ends up at the start.
    if (bakedPoints.size() == 1 || !(offset >= 0)) return bakedPoints.front();
    if (offset >= bakedMaxOfs) return bakedPoints.back();
    const std::size_t last = bakedPoints.size() - 1;
    // On that line, offset 98 falls in gap 3, which begins at 96 and is 4 long, so part is 0.5.
    // The cap keeps the point after the gap within the list.
    const std::size_t gap = std::min(static_cast<std::size_t>(offset / bakeInterval), last - 1);
    const double begin = static_cast<double>(gap) * bakeInterval;
    const double length = gap == last - 1 ? bakedMaxOfs - begin : bakeInterval;  // the last gap is shorter
    const double part = length > 0 ? (offset - begin) / length : 0;
    const Point a = bakedPoints[gap], b = bakedPoints[gap + 1];
    if (!isCubic) return lerp(part, a, b);
    return catmullRom(gap > 0 ? bakedPoints[gap - 1] : a, a, b, gap + 2 <= last ? bakedPoints[gap + 2] : b, part);
}

bool Curve::isClosed() const { return points.size() > 1 && points[0].at == points[1].at; }

std::vector<Point> Curve::edgePoints(double spacing) const {
    std::vector<Point> edge;
    if (points.empty()) return edge;
    // A spacing of 0 or less would make the loop below add points until the limit.
    if (spacing <= 0) spacing = 512;
    Point current = points.front().at;
    edge.push_back(current);
    double gathered = 0;
    for (std::size_t segment = 0; segment + 1 < points.size(); ++segment) {
        const Knot &from = points[segment], &to = points[segment + 1];
        const Point p1 = from.at + from.out, p2 = to.at + to.in;
        const double length =
            dist(from.at, to.at) + (dist(from.at, p1) + dist(p1, p2) + dist(p2, to.at)) / 2;  // about
        const int samples = static_cast<int>(std::clamp(std::ceil(length), 1.0, 100000.0));
        for (int i = 1; i < samples; ++i) {
            const Point next = on(segment, static_cast<double>(i) / samples);
            gathered += dist(current, next);
            while (gathered >= spacing) {
                gathered -= spacing;
                // The sample overshot by what is left in gathered, so the point is put that far
                // back from it: at spacing 10 and 10.4 gathered, 0.4 back.
                current = lib::math::extrudeToLen(next, current, gathered);
                edge.push_back(current);
                if (edge.size() > mostPoints) return edge;
            }
            current = next;
        }
        // Counting starts anew at each knot, since the knot itself is in the result.
        gathered = 0;
        current = to.at;
        edge.push_back(current);
    }
    return edge;
}

double Curve::height() const {
    std::vector<Point> all;
    for (const Knot& knot : points) all.push_back(knot.at);
    return lib::math::boundingBox(all).height();
}

}  // namespace app
