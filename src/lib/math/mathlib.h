#pragma once

#include <optional>
#include <vector>

#include "lib/collections/helper.h"

// Angles, lines, curves and point lists. A polygon is a list of points whose last one connects back to the first.
// "Clockwise" means on the screen, where y points down.
namespace lib::math {

struct Line {
    Point a, b;
};

// ---- Numbers ----

double nearest(double value, double step);  // the nearest multiple
inline double fractionOf(double total, double part) { return part / total; }
inline double percentageOf(double total, double part) { return part / total * 100; }
double lerp(double a, double b, double t);  // t is held within 0..1
bool isPowerOfTwo(double value);

// ---- Angles ----

double angleOf(Point corner, Point b, Point c);  // direction to b minus direction to c, -180..180
double smallestAngleDiff(double a, double b);
double angleBetweenLines(const Line& first, const Line& second);
double angleBetween(Point from, Point to);     // heading: 0 down, 90 right, -90 left, -180 up
Point forcesByAngle(double length, double degrees);  // counter-clockwise from +x: 90 is up

// ---- Lines ----

// The point on the ray from a through b at this distance; a itself when the two coincide.
Point extrudeToLen(Point a, Point b, double length);
// The same with the distance of b held within the two limits.
Point extrudeToLen(Point a, Point b, double minLength, double maxLength);
inline double sideOf(Point a, Point b, Point c) { return pairkit::det(b - a, c - a); }
inline bool isOnRight(Point a, Point b, Point c) { return sideOf(a, b, c) > 0; }
Point reflectPointAcrossLine(const Line& line, Point p);
struct Bounce {
    Point mirroredEnd;  // where the way would end, mirrored across the line
    Point position;
};
std::optional<Bounce> bouncePointAgainstLine(const Line& line, Point p, Point velocity);
std::optional<Point> doLinesIntersect(Point a, Point b, Point c, Point d);  // segments, ends included
Point getClosestPoint(Point a, Point b, Point p, bool isSegment = true);

// ---- Products ----

inline Point b2CrossVectFloat(Point v, double s) { return {s * v.y, -s * v.x}; }
inline Point b2CrossFloatVect(double s, Point v) { return {-s * v.y, s * v.x}; }
// Of two vectors of these lengths with an angle (radians) between them.
inline double dotProduct(double length1, double length2, double angle) { return length1 * length2 * std::cos(angle); }

// ---- Curves ----

Point cubicBezierCurve(Point p0, Point p1, Point p2, Point p3, double t);
// Distance of p from a box about 0, 0, below 0 inside. Radii: lower right, upper right, lower left, upper left.
double sdRoundBox(Point p, double halfWidth, double halfHeight, double r1, double r2, double r3, double r4);

// ---- Point lists ----

std::vector<Point> tableToPoints(const std::vector<double>& flat);  // x1, y1, x2, y2, ...
std::vector<double> pointsToTable(const std::vector<Point>& points);
// Drops points within minDistance of the last one kept, and the last one when it is that near to the first. Without a
// distance only equal points go.
std::vector<Point> dedupePoints(const std::vector<Point>& points, std::optional<double> minDistance = {});

double polygonArea(const std::vector<Point>& polygon);
struct PolygonAreas {
    struct Row {
        std::vector<Point> polygon;
        double area;
    };
    std::vector<Row> areas;
    double sum = 0;
};
PolygonAreas polygonAreas(const std::vector<std::vector<Point>>& polygons);
bool isPointInPolygon(const std::vector<Point>& polygon, Point p);
// The first that holds the point; nullptr when none does.
const std::vector<Point>* isPointInPolygons(const std::vector<std::vector<Point>>& polygons, Point p);
bool isPolygonClockwise(const std::vector<Point>& polygon);
bool isPointConcave(Point previous, Point corner, Point next);
// Whether every corner bends the same way, for a clockwise polygon; nothing for fewer than 3 points.
std::optional<bool> isPolygonConcave(const std::vector<Point>& polygon);

struct Crossing {
    Point point;
    int lineIndex;  // of the segment, from 0
};
// Where a-b crosses the open line through the points.
std::vector<Crossing> polygonLineIntersection(const std::vector<Point>& points, Point a, Point b,
                                              bool nearestFirst = false);
Bounds boundingBox(const std::vector<Point>& points);
// Moves the points so that their box (or the given point) is centred on 0, 0.
std::vector<Point> centrePolygon(const std::vector<Point>& points, std::optional<Point> centre = {});
// The part of the subject inside the clip polygon, which must be convex and clockwise. Empty when there is none.
std::vector<Point> getPolygonIntersection(const std::vector<Point>& subject, const std::vector<Point>& clip);
// Keeps the ends and every point that stands out by more than epsilon.
std::vector<Point> douglasPeucker(const std::vector<Point>& points, double epsilon);

}  // namespace lib::math
