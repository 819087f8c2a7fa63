#pragma once

#include <string>

#include "lib/polygon/pairkit.h"

namespace lib {

class Vector : public Point {
public:
    constexpr Vector(double x = 0, double y = 0) : Point{x, y} {}
    constexpr Vector(Point p) : Point(p) {}

    std::string toString() const;  // "(3, 4)"
    double distance(Point other) const { return pairkit::dist(*this, other); }
    bool isNearby(double radius, const Vector& other) const { return this != &other && distance(other) < radius; }
    double dot(Point other) const { return pairkit::dot(*this, other); }
    double r() const { return pairkit::len(*this); }
    Vector norm() const { return pairkit::normalize(*this); }
    double ang() const { return std::atan(y / x); }  // radians, without the quadrant

    friend Vector operator+(const Vector& a, const Vector& b) { return {a.x + b.x, a.y + b.y}; }
    friend Vector operator-(const Vector& a, const Vector& b) { return {a.x - b.x, a.y - b.y}; }
    friend Vector operator-(const Vector& v) { return {-v.x, -v.y}; }
    friend Vector operator*(const Vector& v, double s) { return {v.x * s, v.y * s}; }
    friend Vector operator/(const Vector& v, double s) { return s == 0 ? v : Vector(v.x / s, v.y / s); }
};

}  // namespace lib
