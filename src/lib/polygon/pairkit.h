#pragma once

#include <cmath>
#include <numbers>
#include <string>

#include "platform/basics/geometry.h"

namespace lib {
using platform::Point;
}

// Vectors. Angles are degrees (radians where the name says so), from +x towards +y: clockwise on the screen.
// A vector is written where it is needed: dist({x1, y1}, {x2, y2}).
namespace lib::pairkit {

constexpr double degreesPerRadian = 180 / std::numbers::pi;

std::string str(Point v);  // "(3,4)"

inline Point mul(double s, Point v) { return {s * v.x, s * v.y}; }
inline Point div(double s, Point v) { return {v.x / s, v.y / s}; }
inline Point add(Point a, Point b) { return a + b; }
inline Point sub(Point a, Point b) { return a - b; }
inline Point permul(Point a, Point b) { return {a.x * b.x, a.y * b.y}; }
inline double dot(Point a, Point b) { return a.x * b.x + a.y * b.y; }
// Positive when b lies clockwise on the screen from a.
inline double det(Point a, Point b) { return a.x * b.y - a.y * b.x; }
inline double cross(Point a, Point b) { return det(a, b); }

inline bool eq(Point a, Point b) { return a == b; }
inline bool lt(Point a, Point b) { return a.x < b.x || (a.x == b.x && a.y < b.y); }  // by x, then y
inline bool le(Point a, Point b) { return a.x <= b.x && a.y <= b.y; }                // both

inline double len2(Point v) { return v.x * v.x + v.y * v.y; }
inline double len(Point v) { return std::sqrt(len2(v)); }
inline double dist(Point a, Point b) { return len(a - b); }
inline Point normalize(Point v) {  // a zero vector stays as it is
    double length = len(v);
    return length == 0 ? v : div(length, v);
}

inline Point rotate(double radians, Point v) {
    double c = std::cos(radians), s = std::sin(radians);
    return {c * v.x - s * v.y, s * v.x + c * v.y};
}
inline Point perpendicular(Point v) { return {-v.y, v.x}; }  // a quarter turn clockwise on the screen
inline Point project(Point v, Point direction) { return mul(dot(v, direction) / len2(direction), direction); }
inline Point mirror(Point v, Point direction) { return mul(2 * dot(v, direction) / len2(direction), direction) - v; }
inline Point lerp(double t, Point a, Point b) { return {a.x + t * (b.x - a.x), a.y + t * (b.y - a.y)}; }  // not clamped

inline double angle_rad(Point v) { return std::atan2(v.y, v.x); }
inline double angle(Point v) { return angle_rad(v) * degreesPerRadian; }
inline double angle_between_rad(Point from, Point to) { return std::atan2(det(from, to), dot(from, to)); }
inline double angle_between(Point from, Point to) { return angle_between_rad(from, to) * degreesPerRadian; }

}  // namespace lib::pairkit
