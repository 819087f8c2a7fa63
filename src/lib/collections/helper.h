#pragma once

#include <string>
#include <vector>

#include "lib/polygon/pairkit.h"
#include "platform/basics/geometry.h"

// Everyday numbers, angles and boxes. Angles are degrees, clockwise on the screen.
namespace lib {
using platform::Bounds;

// ---- Numbers ----

template <class T>
constexpr T clamp(T value, T low, T high) {
    return value < low ? low : value < high ? value : high;
}
constexpr double clamp(double value, double low, double high) { return clamp<double>(value, low, high); }

struct Clamped {
    double value;
    bool wasClamped;  // also when the value stood on a limit
};
Clamped clamp2(double value, double low, double high);
inline bool clamp3(double value, double low, double high) { return low <= value && value <= high; }

inline bool equalToZero(double value, double epsilon = 1e-7) { return std::abs(value) < epsilon; }
constexpr int sign(double value) { return value > 0 ? 1 : value < 0 ? -1 : 0; }
inline double scaleRelative(double value, double centre, double factor) { return centre + (value - centre) * factor; }
double angleTranslate(double degrees);  // folded into -180..180

// ---- Points and angles ----

inline double lengthOf(Point a, Point b) { return pairkit::dist(a, b); }
inline double angleOf(Point from, Point to) { return pairkit::angle(to - from); }
double angleAt(Point corner, Point b, Point c);                // 0..180
bool isPointInAngle(Point corner, Point b, Point c, Point p);  // compares whole degrees
// Below 0 when c lies to the right of the direction from a to b on the screen; rounded down.
double judgePointSide(Point a, Point b, Point c);
Point rotateTo(Point p, double degrees);  // about 0, 0
Point rotateAboutPoint(Point p, Point centre, double degrees, bool roundsToWhole = false);
Point midPoint(const std::vector<Point>& points);

// ---- Boxes. Edges belong to them ----

// The margins shrink the boxes on every side.
bool checkBoxIntersection(const Bounds& a, const Bounds& b, double marginA = 0, double marginB = 0);
// Each is scaled about its centre first, and stays so. 1 = as it is.
bool checkBoxIntersection3(Bounds& a, Bounds& b, double scaleA = 1, double scaleB = 1);
bool checkBoxInBox(const Bounds& inner, const Bounds& outer, double innerMargin = 0);
bool checkPointInBox(Point p, const Bounds& box, double grownBy = 0);
inline bool checkPointInBottom(Point p, const Bounds& box) { return p.y <= box.yMax; }  // above its lower edge

struct BoxPlace {
    Point centre;
    bool hadToMove;
};
// Where the box lies inside the bounds. One that is too large keeps to their left and top edges.
BoxPlace clampBoxInToBox(const Bounds& box, const Bounds& bounds);

// ---- Chance ----

int randomBetween(int low, int high);  // both included

// ---- Names ----

std::string getUID(int length);  // letters and digits, drawn from the system's random source
std::string uuid();              // 32 hexadecimal digits

}  // namespace lib
