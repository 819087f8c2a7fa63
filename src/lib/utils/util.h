#pragma once

#include <deque>
#include <optional>
#include <vector>

#include "lib/polygon/pairkit.h"

// Segments and polylines for drawing and cutting.
namespace lib::util {

inline double length(Point a, Point b) { return pairkit::dist(a, b); }
inline double angleOf(Point from, Point to) { return pairkit::angle(to - from); }
inline Point point(double t, Point a, Point b) { return pairkit::lerp(t, a, b); }

// Where the segments p1-p2 and p3-p4 meet; touching ends and overlapping segments count.
std::optional<Point> findIntersection(Point p1, Point p2, Point p3, Point p4);
// The same by slopes: parallel segments never meet.
std::optional<Point> detectIntersect(Point p1, Point p2, Point p3, Point p4);
std::optional<Point> segmentsIntersection(Point p1, Point p2, Point p3, Point p4);

struct Foot {
    Point point;
    bool isOnSegment;
};
Foot projectPointLine(Point p, Point a, Point b);
inline double getSideValue(Point p, Point a, Point b) { return pairkit::det(b - a, p - a); }  // > 0: right of a-b
double angleAtVectors(Point p1, Point p2, Point p3, Point p4);  // between p1-p2 and p3-p4, 0..180

struct Hit {
    double squaredDistance;
    Point point;
    double t;
};
Hit hit(Point p, Point a, Point b);  // the nearest point of the segment
// Parameters of the crossing on both infinite lines; two infinities for parallel ones.
Point twoLinesIntersection(Point p1, Point p2, Point p3, Point p4);
struct Segment {
    Point a, b;
};
Segment offset(double distance, Point a, Point b);  // moved to its right

std::vector<Point> zoomPolygon(const std::vector<Point>& polygon, double distance);  // > 0 shrinks a clockwise outline
std::vector<Point> linearInterpolation(const std::vector<Point>& points, double step);  // a point every `step` units
// A point every `spacing` units of a smooth line, which runs on from `from` through the middles between these points,
// bent towards them.
std::vector<Point> calculateEvenlySpacePoints(Point from, const std::deque<Point>& points, double spacing);
bool isClockwise(const std::vector<Point>& points);  // with y pointing up; the closing edge does not count

}  // namespace lib::util
