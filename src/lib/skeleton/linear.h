#pragma once

#include <cmath>

#include "lib/skeleton/angles.h"
#include "platform/basics/geometry.h"

namespace lib::skeleton {

using platform::Point;
using platform::turned;

inline double lengthOf(Point p) { return std::sqrt(p.x * p.x + p.y * p.y); }
inline double angleOf(Point p) { return angleOf(p.x, p.y); }

// What a bone does to directions: x' = a x + b y, y' = c x + d y. Its columns are the bone's two axes.
struct Linear {
    double a = 1, b = 0, c = 0, d = 1;

    Point apply(Point p) const { return {a * p.x + b * p.y, c * p.x + d * p.y}; }
    Point xAxis() const { return {a, c}; }
    Point yAxis() const { return {b, d}; }
    double determinant() const { return a * d - b * c; }
    Linear operator*(const Linear& inner) const {
        return {a * inner.a + b * inner.c, a * inner.b + b * inner.d, c * inner.a + d * inner.c,
                c * inner.b + d * inner.d};
    }
    // Of something flattened: everything goes to 0, 0.
    Linear inverse() const {
        double det = determinant();
        if (std::abs(det) < 1e-12) return {0, 0, 0, 0};
        return {d / det, -b / det, -c / det, a / det};
    }
    static Linear axes(Point x, Point y) { return {x.x, y.x, x.y, y.y}; }
};

}  // namespace lib::skeleton
