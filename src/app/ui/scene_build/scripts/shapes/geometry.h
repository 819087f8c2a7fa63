#pragma once

#include "app/ui/scene_build/scripts/shapes/beam.h"

// What the shapes of parts are put together from. Angles are radians, from +x towards +y.
namespace app::parts::geometry {

using platform::Point;

double area(const Points& polygon);  // below 0 for one that runs against the clock on the screen

Points box(double left, double top, double right, double bottom);
Points inset(const ShapeSize& size, double by);  // the part's box, so far within it on each side; it keeps some size
inline Point middleOfTop(const ShapeSize& size) { return {0, -size.height / 2}; }

// How many straight pieces of about this length a round line is made of.
int steps(double sweep, double radius, double arcLength);
double wholeDegrees(double arcLength, double radius);  // what such a piece turns by
Points arc(Point middle, double radius, double from, double to, int steps);  // one point more than steps
Points mirrored(Points points, double signX, double signY);
Points turned(Points points, double angle);  // around 0, 0

// What lies between two lines of equally many points, in pieces with four corners.
std::vector<Points> genFixturePolygons(const Points& outer, const Points& inner);
std::vector<Points> fan(Point from, const Points& line);  // triangles
void append(std::vector<Points>& pieces, const std::vector<Points>& more);

// Collects an outline and leaves out points that come too near to the one before.
class Outline {
public:
    explicit Outline(double arcLength) { setArcLength(arcLength); }
    void setArcLength(double length) { nearest = 0.7 * length; }
    void add(Point p);
    void addArc(Point middle, double radius, double fromDegrees, double toDegrees, double arcLength);
    Points closed();  // the last point may have come back to the first

private:
    Points points;
    double nearest = 0;
};

bool isBetween(double value, double low, double high);  // the limits count

}  // namespace app::parts::geometry
