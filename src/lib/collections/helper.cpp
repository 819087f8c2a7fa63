/*
 * Answers questions about numbers, angles, points and boxes, and makes random numbers and names.
 * The functions share no state; only the two random sources live on between calls. Larger answers
 * are built from smaller ones: the test for a point in an angle adds up results of angleAt, and
 * the scaling box test ends in the plain one.
 */
#include "lib/collections/helper.h"

#include <random>

namespace lib {
namespace {

// The alphabet must not be empty, since both ends of the range can be drawn. A length of 0 or less
// gives an empty text.
std::string randomText(int length, std::string_view alphabet) {
    static std::random_device source;  // never the clock: two devices started in the same second must differ
    std::uniform_int_distribution<std::size_t> pick(0, alphabet.size() - 1);
    std::string text;
    for (int i = 0; i < length; ++i) text += alphabet[pick(source)];
    return text;
}

}  // namespace

int randomBetween(int low, int high) {
    // Seeded once, at the first call; later calls go on in the same sequence. low must not be
    // above high.
    static std::mt19937 dice{std::random_device{}()};
    return std::uniform_int_distribution<int>(low, high)(dice);
}

Clamped clamp2(double value, double low, double high) {
    if (value <= low) return {low, true};
    if (value >= high) return {high, true};
    return {value, false};
}

double angleTranslate(double degrees) {
    // fmod keeps the sign and stays within one turn, so a single correction is enough: 550 becomes
    // 190, then -170. Both 180 and -180 can come out.
    double folded = std::fmod(degrees, 360);
    if (folded > 180) return folded - 360;
    if (folded < -180) return folded + 360;
    return folded;
}

double angleAt(Point corner, Point b, Point c) {
    double ab = lengthOf(corner, b), ac = lengthOf(corner, c), bc = lengthOf(b, c);
    // Law of cosines: sides 3 and 4 with 5 opposite give 0, so 90 degrees. If b or c lies on the
    // corner this is 0 / 0, and clamp turns the NaN into 1, so the angle is 0.
    double cosine = (ab * ab + ac * ac - bc * bc) / (2 * ab * ac);
    return std::acos(clamp(cosine, -1, 1)) * pairkit::degreesPerRadian;  // rounding can push it past 1
}

bool isPointInAngle(Point corner, Point b, Point c, Point p) {
    // Inside, the two partial angles add up to the whole, say 30 + 60 = 90. Ten degrees outside
    // they give 100 + 10 = 110.
    return std::round(angleAt(corner, b, c)) >= std::round(angleAt(corner, b, p) + angleAt(corner, c, p));
}

double judgePointSide(Point a, Point b, Point c) {
    return std::floor((b.y - a.y) * c.x + (a.x - b.x) * c.y + (b.x * a.y - a.x * b.y));
}

Point rotateTo(Point p, double degrees) {
    return pairkit::rotate(degrees / pairkit::degreesPerRadian, p);
}

Point rotateAboutPoint(Point p, Point centre, double degrees, bool roundsToWhole) {
    Point turned = rotateTo(p - centre, degrees) + centre;
    return roundsToWhole ? Point{std::round(turned.x), std::round(turned.y)} : turned;
}

Point midPoint(const std::vector<Point>& points) {
    // The mean of the points, not the middle of their bounding box. The list must not be empty.
    Point sum;
    for (Point p : points) sum = sum + p;
    return sum * (1.0 / static_cast<double>(points.size()));
}

bool checkBoxIntersection(const Bounds& a, const Bounds& b, double marginA, double marginB) {
    // Taking both margins off one box has the same effect on the test as shrinking each by its
    // own.
    double gap = marginA + marginB;
    return a.xMax - gap >= b.xMin && a.xMin + gap <= b.xMax && a.yMin + gap <= b.yMax && a.yMax - gap >= b.yMin;
}

bool checkBoxIntersection3(Bounds& a, Bounds& b, double scaleA, double scaleB) {
    auto scaled = [](const Bounds& box, double factor) {
        return Bounds::around(box.centre(), box.width() * factor, box.height() * factor);
    };
    // Writes to the caller's box, so repeated calls add up: at 0.5 a width of 40 becomes 20, then
    // 10.
    if (scaleA != 1) a = scaled(a, scaleA);
    if (scaleB != 1) b = scaled(b, scaleB);
    return checkBoxIntersection(a, b);
}

bool checkBoxInBox(const Bounds& inner, const Bounds& outer, double innerMargin) {
    return inner.xMin + innerMargin >= outer.xMin && inner.yMin + innerMargin >= outer.yMin &&
           inner.xMax - innerMargin <= outer.xMax && inner.yMax - innerMargin <= outer.yMax;
}

bool checkPointInBox(Point p, const Bounds& box, double grownBy) {
    return p.x >= box.xMin - grownBy && p.x <= box.xMax + grownBy && p.y >= box.yMin - grownBy &&
           p.y <= box.yMax + grownBy;
}

BoxPlace clampBoxInToBox(const Bounds& box, const Bounds& bounds) {
    // For bounds 10..30, a box at 25..35 gets -5 and ends at 20..30; one already inside gets
    // exactly 0, which the test for a move relies on.
    auto shift = [](double min, double max, double low, double high) {
        return min < low ? low - min : max > high ? high - max : 0;
    };
    Point way{shift(box.xMin, box.xMax, bounds.xMin, bounds.xMax), shift(box.yMin, box.yMax, bounds.yMin, bounds.yMax)};
    return {box.centre() + way, way.x != 0 || way.y != 0};
}

std::string getUID(int length) {
    return randomText(length, "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789");
}

std::string uuid() { return randomText(32, "0123456789abcdef"); }

}  // namespace lib
