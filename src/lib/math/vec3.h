#pragma once

#include <cmath>
#include <sstream>
#include <string>

namespace lib {

// A vector in space: x to the right, y down, z away from the viewer.
struct Vec3 {
    double x = 0, y = 0, z = 0;

    friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend Vec3 operator*(Vec3 v, double s) { return {v.x * s, v.y * s, v.z * s}; }
    friend Vec3 operator/(Vec3 v, double s) { return {v.x / s, v.y / s, v.z / s}; }
    friend Vec3 operator-(Vec3 v) { return {-v.x, -v.y, -v.z}; }
    friend bool operator==(Vec3 a, Vec3 b) { return a.x == b.x && a.y == b.y && a.z == b.z; }

    double dot(Vec3 w) const { return x * w.x + y * w.y + z * w.z; }
    Vec3 cross(Vec3 w) const { return {y * w.z - z * w.y, z * w.x - x * w.z, x * w.y - y * w.x}; }
    double len_sq() const { return dot(*this); }
    double len() const { return std::sqrt(len_sq()); }
    Vec3 unit() const { return len() > 0 ? *this / len() : *this; }
    std::string tostring() const {  // "(1,2,3)"
        std::ostringstream text;
        text << '(' << x << ',' << y << ',' << z << ')';
        return text.str();
    }

    // Turned about an axis of length 1.
    Vec3 rot_around(Vec3 axis, double radians) const {
        Vec3 along = axis * axis.dot(*this);
        return along + (*this - along) * std::cos(radians) + axis.cross(*this) * std::sin(radians);
    }
};

}  // namespace lib
