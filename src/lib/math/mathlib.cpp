#include "lib/math/mathlib.h"

namespace lib::math {
namespace {

double foldOnce(double degrees) { return degrees > 180 ? degrees - 360 : degrees < -180 ? degrees + 360 : degrees; }

// Distance of p from the endless line through a and b; from a when the two are one point.
double distanceFromLine(Point p, Point a, Point b) {
    double length = pairkit::dist(a, b);
    return length == 0 ? pairkit::dist(p, a) : std::abs(sideOf(a, b, p)) / length;
}

void simplify(const std::vector<Point>& points, std::size_t first, std::size_t last, double epsilon,
              std::vector<Point>& kept) {
    double farthest = 0;
    std::size_t split = first;
    for (std::size_t i = first + 1; i < last; ++i) {
        double distance = distanceFromLine(points[i], points[first], points[last]);
        if (distance > farthest) farthest = distance, split = i;
    }
    if (farthest > epsilon) {
        simplify(points, first, split, epsilon, kept);
        simplify(points, split, last, epsilon, kept);
    } else {
        kept.push_back(points[last]);
    }
}

// Where the endless lines a-b and c-d cross.
Point crossingOfLines(Point a, Point b, Point c, Point d) {
    double g = pairkit::det(a, b), h = pairkit::det(c, d), k = 1 / pairkit::det(a - b, c - d);
    return {(g * (c.x - d.x) - h * (a.x - b.x)) * k, (g * (c.y - d.y) - h * (a.y - b.y)) * k};
}

}  // namespace

double nearest(double value, double step) { return std::round(value / step) * step; }

double lerp(double a, double b, double t) { return a + (b - a) * clamp(t, 0, 1); }

bool isPowerOfTwo(double value) {
    double exponent = std::log2(value);
    return std::ceil(exponent) == std::floor(exponent);
}

double angleOf(Point corner, Point b, Point c) { return foldOnce(lib::angleOf(corner, b) - lib::angleOf(corner, c)); }

double smallestAngleDiff(double a, double b) { return foldOnce(a - b); }

double angleBetweenLines(const Line& first, const Line& second) {
    return lib::angleOf(first.b, first.a) - lib::angleOf(second.b, second.a);
}

double angleBetween(Point from, Point to) {
    double slope = std::atan((to.y - from.y) / (to.x - from.x)) * pairkit::degreesPerRadian;
    return from.x < to.x ? slope + 90 : slope - 90;
}

Point forcesByAngle(double length, double degrees) { return rotateTo({length, 0}, -degrees); }

Point extrudeToLen(Point a, Point b, double length) {
    return a == b ? a : a + pairkit::normalize(b - a) * length;
}

Point extrudeToLen(Point a, Point b, double minLength, double maxLength) {
    double length = pairkit::dist(a, b), held = clamp(length, minLength, maxLength);
    return held == length ? b : extrudeToLen(a, b, held);
}

Point reflectPointAcrossLine(const Line& line, Point p) {
    return line.a + pairkit::mirror(p - line.a, line.b - line.a);
}

std::optional<Bounce> bouncePointAgainstLine(const Line& line, Point p, Point velocity) {
    std::optional<Point> crossing = doLinesIntersect(p, p + velocity, line.a, line.b);
    if (!crossing) return {};
    Point end = reflectPointAcrossLine(line, p + velocity);
    return Bounce{end, extrudeToLen(*crossing, end, pairkit::dist(p, *crossing))};
}

std::optional<Point> doLinesIntersect(Point a, Point b, Point c, Point d) {
    double den = pairkit::det(b - a, d - c);
    if (den == 0) return {};
    double ua = pairkit::det(d - c, a - c) / den, ub = pairkit::det(b - a, a - c) / den;
    if (!clamp3(ua, 0, 1) || !clamp3(ub, 0, 1)) return {};
    return pairkit::lerp(ua, a, b);
}

Point getClosestPoint(Point a, Point b, Point p, bool isSegment) {
    double t = pairkit::dot(p - a, b - a) / pairkit::len2(b - a);
    return pairkit::lerp(isSegment ? clamp(t, 0, 1) : t, a, b);
}

Point cubicBezierCurve(Point p0, Point p1, Point p2, Point p3, double t) {
    double s = 1 - t;
    return p0 * (s * s * s) + p1 * (3 * t * s * s) + p2 * (3 * t * t * s) + p3 * (t * t * t);
}

double sdRoundBox(Point p, double halfWidth, double halfHeight, double r1, double r2, double r3, double r4) {
    double r = p.x > 0 ? (p.y > 0 ? r1 : r2) : (p.y > 0 ? r3 : r4);
    double qx = std::abs(p.x) - halfWidth + r, qy = std::abs(p.y) - halfHeight + r;
    return std::min(std::max(qx, qy), 0.0) + std::hypot(std::max(qx, 0.0), std::max(qy, 0.0)) - r;
}

std::vector<Point> tableToPoints(const std::vector<double>& flat) {
    std::vector<Point> points;
    for (std::size_t i = 0; i + 1 < flat.size(); i += 2) points.push_back({flat[i], flat[i + 1]});
    return points;
}

std::vector<double> pointsToTable(const std::vector<Point>& points) {
    std::vector<double> flat;
    for (Point p : points) flat.insert(flat.end(), {p.x, p.y});
    return flat;
}

std::vector<Point> dedupePoints(const std::vector<Point>& points, std::optional<double> minDistance) {
    auto isSame = [&](Point a, Point b) { return minDistance ? pairkit::dist(a, b) <= *minDistance : a == b; };
    std::vector<Point> kept;
    for (Point p : points)
        if (kept.empty() || !isSame(p, kept.back())) kept.push_back(p);
    if (kept.size() > 1 && isSame(kept.front(), kept.back())) kept.pop_back();
    return kept;
}

double polygonArea(const std::vector<Point>& polygon) {
    double sum = 0;
    for (std::size_t i = 0, j = polygon.size() - 1; i < polygon.size(); j = i++)
        sum += (polygon[j].x + polygon[i].x) * (polygon[j].y - polygon[i].y);
    return std::abs(sum) / 2;
}

PolygonAreas polygonAreas(const std::vector<std::vector<Point>>& polygons) {
    PolygonAreas all;
    for (const std::vector<Point>& polygon : polygons) {
        all.areas.push_back({polygon, polygonArea(polygon)});
        all.sum += all.areas.back().area;
    }
    return all;
}

bool isPointInPolygon(const std::vector<Point>& polygon, Point p) {
    bool inside = false;
    for (std::size_t i = 0, j = polygon.size() - 1; i < polygon.size(); j = i++) {
        Point a = polygon[i], b = polygon[j];
        if ((a.y < p.y) == (b.y < p.y)) continue;
        if (a.x > p.x && b.x > p.x) continue;
        if (a.x + (p.y - a.y) / (b.y - a.y) * (b.x - a.x) < p.x) inside = !inside;
    }
    return inside;
}

const std::vector<Point>* isPointInPolygons(const std::vector<std::vector<Point>>& polygons, Point p) {
    for (const std::vector<Point>& polygon : polygons)
        if (isPointInPolygon(polygon, p)) return &polygon;
    return nullptr;
}

bool isPolygonClockwise(const std::vector<Point>& polygon) {
    double sum = 0;
    for (std::size_t i = 1; i + 1 < polygon.size(); ++i) sum += sideOf(polygon[0], polygon[i], polygon[i + 1]);
    return sum > 0;
}

bool isPointConcave(Point previous, Point corner, Point next) {
    return smallestAngleDiff(lib::angleOf(corner, previous), lib::angleOf(corner, next)) >= 0;
}

std::optional<bool> isPolygonConcave(const std::vector<Point>& polygon) {
    std::size_t n = polygon.size();
    if (n < 3) return {};
    for (std::size_t i = 0; i < n; ++i)
        if (!isPointConcave(polygon[(i + n - 1) % n], polygon[i], polygon[(i + 1) % n])) return false;
    return true;
}

std::vector<Crossing> polygonLineIntersection(const std::vector<Point>& points, Point a, Point b, bool nearestFirst) {
    std::vector<Crossing> crossings;
    for (std::size_t i = 0; i + 1 < points.size(); ++i)
        if (std::optional<Point> p = doLinesIntersect(a, b, points[i], points[i + 1]))
            crossings.push_back({*p, static_cast<int>(i)});
    if (nearestFirst)
        std::stable_sort(crossings.begin(), crossings.end(), [a](const Crossing& x, const Crossing& y) {
            return pairkit::dist(a, x.point) < pairkit::dist(a, y.point);
        });
    return crossings;
}

Bounds boundingBox(const std::vector<Point>& points) {
    Bounds box;
    for (Point p : points) box.add(p);
    return box;
}

std::vector<Point> centrePolygon(const std::vector<Point>& points, std::optional<Point> centre) {
    Point offset = centre ? *centre : boundingBox(points).centre();
    std::vector<Point> moved;
    for (Point p : points) moved.push_back(p - offset);
    return moved;
}

std::vector<Point> getPolygonIntersection(const std::vector<Point>& subject, const std::vector<Point>& clip) {
    std::vector<Point> output = subject;
    for (std::size_t i = 0, j = clip.size() - 1; i < clip.size() && !output.empty(); j = i++) {
        std::vector<Point> input = std::move(output);
        output.clear();
        Point s = input.back();
        for (Point e : input) {
            bool startsInside = isOnRight(clip[j], clip[i], s), endsInside = isOnRight(clip[j], clip[i], e);
            if (startsInside != endsInside) output.push_back(crossingOfLines(clip[j], clip[i], s, e));
            if (endsInside) output.push_back(e);
            s = e;
        }
    }
    return output;
}

std::vector<Point> douglasPeucker(const std::vector<Point>& points, double epsilon) {
    if (points.size() < 2) return points;
    std::vector<Point> kept = {points.front()};
    simplify(points, 0, points.size() - 1, epsilon, kept);
    return kept;
}

}  // namespace lib::math
