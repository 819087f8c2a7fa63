#include "lib/utils/util.h"

#include <limits>

namespace lib::util {
namespace {

constexpr double tolerance = 1e-8;

bool isBetween(double v, double a, double b) {
    return v > std::min(a, b) - tolerance && v < std::max(a, b) + tolerance;
}

double slope(Point a, Point b) { return (b.y - a.y) / (b.x - a.x); }
double heightAt(double x, Point onLine, double slope) { return slope * (x - onLine.x) + onLine.y; }

// The first end of the second segment that lies on the first one, when both are on one line.
std::optional<Point> overlap(Point p1, Point p2, Point p3, Point p4) {
    bool isVertical = p1.x == p2.x;
    for (Point p : {p3, p4}) {
        if (isVertical && isBetween(p.y, p1.y, p2.y)) return Point{p1.x, p.y};
        if (!isVertical && isBetween(p.x, p1.x, p2.x)) return Point{p.x, heightAt(p.x, p1, slope(p1, p2))};
    }
    return {};
}

}  // namespace

std::optional<Point> findIntersection(Point p1, Point p2, Point p3, Point p4) {
    double s1 = pairkit::det(p4 - p2, p3 - p2), s2 = pairkit::det(p4 - p1, p3 - p1);
    if (s1 * s2 > 0) return {};
    double s3 = pairkit::det(p1 - p4, p2 - p4), s4 = s2 - s1 + s3;
    if (s3 * s4 > 0) return {};

    bool isFirstVertical = p1.x == p2.x, isSecondVertical = p3.x == p4.x;
    if (isFirstVertical && isSecondVertical) return overlap(p1, p2, p3, p4);
    if (isFirstVertical) return Point{p1.x, heightAt(p1.x, p3, slope(p3, p4))};
    double k1 = slope(p1, p2);
    if (isSecondVertical) return Point{p3.x, heightAt(p3.x, p1, k1)};
    double k2 = slope(p3, p4);
    if (k1 == k2) return overlap(p1, p2, p3, p4);
    double x = (k1 * p1.x - k2 * p3.x - p1.y + p3.y) / (k1 - k2);
    return Point{x, heightAt(x, p1, k1)};
}

std::optional<Point> detectIntersect(Point p1, Point p2, Point p3, Point p4) {
    bool isFirstVertical = std::abs(p1.x - p2.x) < tolerance, isSecondVertical = std::abs(p3.x - p4.x) < tolerance;
    if (isFirstVertical && isSecondVertical) return {};
    if (isSecondVertical) return detectIntersect(p3, p4, p1, p2);
    double k2 = slope(p3, p4);
    if (isFirstVertical) {
        double y = heightAt(p1.x, p3, k2);
        bool meets = isBetween(p1.x, p3.x, p4.x) && isBetween(y, p1.y, p2.y);
        return meets ? std::optional(Point{p1.x, y}) : std::nullopt;
    }
    double k1 = slope(p1, p2);
    if (std::abs(k1 - k2) < tolerance) return {};
    double x = (p3.y - p1.y - (k2 * p3.x - k1 * p1.x)) / (k1 - k2);
    if (!isBetween(x, p1.x, p2.x) || !isBetween(x, p3.x, p4.x)) return {};
    return Point{x, heightAt(x, p1, k1)};
}

std::optional<Point> segmentsIntersection(Point p1, Point p2, Point p3, Point p4) {
    Point t = twoLinesIntersection(p1, p2, p3, p4);
    if (!(t.x >= 0 && t.x <= 1 && t.y >= 0 && t.y <= 1)) return {};
    return pairkit::lerp(t.x, p1, p2);
}

Foot projectPointLine(Point p, Point a, Point b) {
    Point foot = a + pairkit::project(p - a, b - a);
    return {foot, isBetween(foot.x, a.x, b.x) && isBetween(foot.y, a.y, b.y)};
}

double angleAtVectors(Point p1, Point p2, Point p3, Point p4) {
    double lengths = length(p1, p2) * length(p3, p4);
    if (lengths == 0) return 0;
    double cosine = pairkit::dot(p2 - p1, p4 - p3) / lengths;
    return std::acos(std::min(1.0, std::max(-1.0, cosine))) * pairkit::degreesPerRadian;
}

Hit hit(Point p, Point a, Point b) {
    Point foot = a == b ? a : a + pairkit::project(p - a, b - a);
    double tx = a.x == b.x ? 0 : (foot.x - a.x) / (b.x - a.x), ty = a.y == b.y ? 0 : (foot.y - a.y) / (b.y - a.y);
    if (tx < 0 || ty < 0) return {pairkit::len2(p - a), a, 0};
    if (tx > 1 || ty > 1) return {pairkit::len2(p - b), b, 1};
    return {pairkit::len2(p - foot), foot, std::max(tx, ty)};
}

Point twoLinesIntersection(Point p1, Point p2, Point p3, Point p4) {
    double d = pairkit::det(p2 - p1, p4 - p3);
    if (d == 0) return {std::numeric_limits<double>::infinity(), std::numeric_limits<double>::infinity()};
    return {pairkit::det(p4 - p3, p1 - p3) / d, pairkit::det(p2 - p1, p1 - p3) / d};
}

Segment offset(double distance, Point a, Point b) {
    Point way = pairkit::perpendicular(pairkit::normalize(b - a)) * distance;
    return {a + way, b + way};
}

std::vector<Point> zoomPolygon(const std::vector<Point>& polygon, double distance) {
    std::size_t n = polygon.size();
    std::vector<Point> directions, moved;
    for (std::size_t i = 0; i < n; ++i) directions.push_back(pairkit::normalize(polygon[(i + 1) % n] - polygon[i]));
    for (std::size_t i = 0; i < n; ++i) {
        Point before = directions[(i + n - 1) % n], after = directions[i];
        moved.push_back(polygon[i] + (after - before) * (distance / pairkit::det(before, after)));
    }
    return moved;
}

std::vector<Point> linearInterpolation(const std::vector<Point>& points, double step) {
    std::vector<Point> result;
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        result.push_back(points[i]);
        double part = step / length(points[i], points[i + 1]);
        for (int k = 1; part > 0 && k * part < 1; ++k) result.push_back(point(k * part, points[i], points[i + 1]));
    }
    if (!points.empty()) result.push_back(points.back());
    return result;
}

std::vector<Point> calculateEvenlySpacePoints(Point from, const std::deque<Point>& points, double spacing) {
    constexpr double mostSteps = 10000;  // of one bend
    spacing = std::max(spacing, 1.0);
    std::vector<Point> spaced;
    Point cursor = from;
    double walked = 0;
    for (std::size_t i = 2; i < points.size(); ++i) {
        const Point start = cursor, corner = points[i - 1], end = (corner + points[i]) * 0.5;
        const int steps = static_cast<int>(std::min(std::ceil(length(start, end)), mostSteps));
        for (int k = 1; k <= steps; ++k) {
            const double t = static_cast<double>(k) / steps;
            const Point at = start * ((1 - t) * (1 - t)) + corner * (2 * t * (1 - t)) + end * (t * t);
            walked += length(at, cursor);
            while (walked >= spacing) {
                walked -= spacing;
                cursor = at + pairkit::normalize(cursor - at) * walked;
                spaced.push_back(cursor);
            }
            cursor = at;
        }
    }
    return spaced;
}

bool isClockwise(const std::vector<Point>& points) {
    double sum = 0;
    for (std::size_t i = 0; i + 1 < points.size(); ++i)
        sum += (points[i + 1].x - points[i].x) * (points[i + 1].y + points[i].y);
    return sum > 0;
}

}  // namespace lib::util
