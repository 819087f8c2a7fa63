#pragma once

#include <vector>

#include "lib/polygon/pairkit.h"

// Samples of a curve at t = 0, 1/count, 2/count, ...: the end point itself is not among them.
namespace lib::bezier {

std::vector<Point> sample(Point p0, Point p1, int count = 150);                      // straight
std::vector<Point> sample(Point p0, Point p1, Point p2, int count = 150);            // quadratic
std::vector<Point> sample(Point p0, Point p1, Point p2, Point p3, int count = 150);  // cubic

// Shows a dot at every sample taken from now on. The dots stay.
void setDebug(bool isOn);

}  // namespace lib::bezier

namespace lib {

// A curve of any degree: one less than its control points.
class Bezier {
public:
    explicit Bezier(std::vector<Point> points) : points(std::move(points)) {}
    explicit Bezier(const std::vector<double>& flat);  // x1, y1, x2, y2, ...

    int degree() const { return static_cast<int>(points.size()) - 1; }
    const std::vector<Point>& controlPoints() const { return points; }
    std::vector<double> controlPolygon(int from = 1, int to = 0) const;  // flat; counted from 1, 0 = the last one

    Bezier clone() const { return *this; }
    void translate(double dx, double dy);
    Point eval(double t) const;  // throws std::out_of_range outside of 0..1, as subdivide does
    void degreeUp();             // one more control point, the same curve
    // The control points of the left part, then those of the right one: the point between them stands there twice.
    void subdivide(double t = 0.5);
    Bezier derivation() const;
    std::vector<double> polygon(int n = 3) const;  // flat, after so many subdivisions: it lies close to the curve

private:
    struct Halves {
        std::vector<Point> left, right;
    };
    Halves split(double t) const;
    std::vector<Point> points;
};

}  // namespace lib
