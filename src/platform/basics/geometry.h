#pragma once

#include <algorithm>
#include <cmath>

namespace platform {

// Plain numbers in content units: x to the right, y down, angles in degrees and clockwise on the screen.

struct Point {
    double x = 0;
    double y = 0;

    friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend Point operator*(Point a, double k) { return {a.x * k, a.y * k}; }
    friend bool operator==(Point a, Point b) { return a.x == b.x && a.y == b.y; }
};

inline double length(Point way) { return std::hypot(way.x, way.y); }
inline double distance(Point a, Point b) { return length(b - a); }
inline double cross(Point a, Point b) { return a.x * b.y - a.y * b.x; }  // positive when b lies clockwise from a
Point unitVector(double degrees);  // 0 points to the right; quarter turns are exact
inline Point turned(Point p, double degrees) {  // about 0, 0
    Point along = unitVector(degrees);
    return {p.x * along.x - p.y * along.y, p.x * along.y + p.y * along.x};
}

struct Bounds {
    double xMin = 0;
    double yMin = 0;
    double xMax = 0;
    double yMax = 0;
    bool isEmpty = true;  // nothing inside: neither a size nor a place

    static Bounds around(Point centre, double width, double height) {
        return {centre.x - width / 2, centre.y - height / 2, centre.x + width / 2, centre.y + height / 2, false};
    }
    double width() const { return xMax - xMin; }
    double height() const { return yMax - yMin; }
    Point centre() const { return {(xMin + xMax) / 2, (yMin + yMax) / 2}; }
    bool contains(Point p) const {
        return !isEmpty && p.x >= xMin && p.x <= xMax && p.y >= yMin && p.y <= yMax;
    }
    bool overlaps(const Bounds& other) const {
        return !isEmpty && !other.isEmpty && xMin <= other.xMax && other.xMin <= xMax && yMin <= other.yMax &&
               other.yMin <= yMax;
    }
    void add(Point p) {
        if (isEmpty) {
            *this = {p.x, p.y, p.x, p.y, false};
            return;
        }
        xMin = std::min(xMin, p.x);
        yMin = std::min(yMin, p.y);
        xMax = std::max(xMax, p.x);
        yMax = std::max(yMax, p.y);
    }
    void add(const Bounds& other) {
        if (other.isEmpty) return;
        add(Point{other.xMin, other.yMin});
        add(Point{other.xMax, other.yMax});
    }
};

// x' = a x + c y + tx, y' = b x + d y + ty
struct Matrix {
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    Bounds boxAround(const Bounds& box) const;  // around what the box becomes
    double determinant() const { return a * d - b * c; }

    // What the inner matrix does first, then this one.
    Matrix operator*(const Matrix& inner) const {
        return {a * inner.a + c * inner.b,  b * inner.a + d * inner.b,       a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    // A matrix that flattens everything has no inverse: the answer then maps every point to 0, 0.
    Matrix inverse() const {
        double det = determinant();
        if (std::abs(det) < 1e-300) return {0, 0, 0, 0, 0, 0};
        return {d / det,  -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
    }
    static Matrix placed(double x, double y, double degrees, double xScale, double yScale);
};

}  // namespace platform
