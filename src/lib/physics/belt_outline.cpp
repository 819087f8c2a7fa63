#include "lib/physics/belt_outline.h"

#include "lib/polygon/pairkit.h"

namespace lib {

using pairkit::dist;

namespace {

constexpr double degrees = pairkit::degreesPerRadian;
constexpr double nearest = 0.7;  // points come no closer than so much of the spacing

double rounded(double value) { return std::floor(value + 0.5); }

// Takes the points of a loop in their order, leaves out those that lie too close to the one before, and measures the
// way.
class Loop {
public:
    Loop(const Capsule& capsule, double spacing)
        : capsule(capsule), a{-capsule.w / 2 + capsule.ra / 2, 0}, b{capsule.w / 2 - capsule.rb / 2, 0},
          leastGap(nearest * spacing), stepA(stepOn(capsule.ra, spacing)), stepB(stepOn(capsule.rb, spacing)),
          stepOfRuns(std::max(1.0, rounded(stepA / degrees * capsule.ra / 2))) {}

    void addArc(bool isB, double from, double to) {
        const double step = isB ? stepB : stepA;
        constexpr double rounding = 1e-9;
        for (double angle = from; angle <= to + rounding; angle += step) add(pointOn(isB, angle));
    }
    void addRun(Point from, Point to) {
        const double length = dist(from, to);
        for (double way = 0; way <= length; way += stepOfRuns) {
            add(length > 0 ? pairkit::lerp(way / length, from, to) : from);
        }
    }
    Point pointOn(bool isB, double angle) const {
        const double radius = (isB ? capsule.rb : capsule.ra) / 2, radians = angle / degrees;
        return (isB ? b : a) + Point{radius * std::cos(radians), radius * std::sin(radians)};
    }

    // Where the outer tangents touch both pulleys: at this angle above and below their common line.
    double tangent() const {
        const double between = dist(a, b), more = (capsule.ra - capsule.rb) / 2;
        return std::acos(between > 0 ? std::clamp(more / between, -1.0, 1.0) : 0) * degrees;
    }

    const Capsule& capsule;
    const Point a, b;
    const double leastGap;
    std::vector<Point> points;
    double length = 0;

private:
    static double stepOn(double diameter, double spacing) {
        return std::max(1.0, rounded(spacing * degrees / std::max(diameter / 2, 1e-6)));
    }
    void add(Point unturned) {
        const Point p = capsule.centre + pairkit::rotate(capsule.angle / degrees, unturned);
        if (!points.empty()) {
            const double gap = dist(p, points.back());
            if (gap <= leastGap) return;
            length += gap;
        }
        points.push_back(p);
    }
    const double stepA, stepB, stepOfRuns;
};

void openUp(std::vector<Point>& points, double leastGap) {  // the last point must not lie on the first
    if (points.size() > 1 && dist(points.back(), points.front()) <= leastGap) points.pop_back();
}

// Walks along the loop in steps of about one unit and puts a point down whenever it has come far enough.
std::vector<Point> calculateEvenlySpacePoints(const std::vector<Point>& loop, double spacing) {
    std::vector<Point> spaced{loop.front()};
    Point at = loop.front();
    double carried = 0;
    for (std::size_t i = 1; i <= loop.size(); ++i) {
        const Point from = at, to = loop[i % loop.size()];
        const double step = 1 / std::max(1.0, dist(from, to));
        for (double t = 0; t < 1;) {
            t += step;
            const Point next = pairkit::lerp(t, from, to);
            carried += dist(at, next);
            while (carried >= spacing) {
                const double excess = carried - spacing;
                at = next + pairkit::mul(excess, pairkit::normalize(at - next));
                spaced.push_back(at);
                carried = excess;
            }
            at = next;
        }
    }
    return spaced;
}

}  // namespace

std::vector<Point> genOutline(const Capsule& capsule, double spacing, int interval) {
    Loop loop(capsule, spacing);
    const double tangent = loop.tangent();
    loop.addArc(false, tangent - 360, -tangent);
    loop.addRun(loop.pointOn(false, -tangent), loop.pointOn(true, -tangent));
    loop.addArc(true, -tangent, tangent);
    loop.addRun(loop.pointOn(true, tangent - 360), loop.pointOn(false, tangent - 360));
    if (loop.points.size() < 3) return loop.points;

    const double length = loop.length + dist(loop.points.back(), loop.points.front());
    const double number = std::max(1.0, rounded(loop.points.size() / double(interval))) * interval;
    std::vector<Point> points = calculateEvenlySpacePoints(loop.points, length / number);
    openUp(points, loop.leastGap);
    return points;
}

std::vector<Point> genLevelOutline(const Capsule& capsule, double spacing) {
    Loop loop(capsule, spacing);
    loop.addArc(false, -270, -90);
    loop.addRun(loop.pointOn(false, -90), loop.pointOn(true, -90));
    loop.addArc(true, -90, 90);
    loop.addRun(loop.pointOn(true, 90), loop.pointOn(false, 90));
    openUp(loop.points, loop.leastGap);
    return loop.points;
}

double distanceToBelt(Point p, const Capsule& capsule) {
    const Point at = pairkit::rotate(-capsule.angle / degrees, p - capsule.centre);
    const double ra = capsule.ra / 2, rb = capsule.rb / 2, between = capsule.th(), more = ra - rb;
    // Measured along the line through both middles, the belt is the hull of two discs: its straight run is tilted.
    const double x = at.x + capsule.w / 2 - ra, y = std::abs(at.y);
    if (between <= std::abs(more)) return std::min(std::hypot(x, y) - ra, std::hypot(x - between, y) - rb);
    const double slope = more / between, across = std::sqrt(1 - slope * slope);
    const double along = x * across - y * slope;  // the way along the run, from where it leaves pulley A
    if (along < 0) return std::hypot(x, y) - ra;
    if (along > between * across) return std::hypot(x - between, y) - rb;
    return x * slope + y * across - ra;
}

}  // namespace lib
