/*
 * Checks the geometry helpers with small figures whose results can be worked out by hand, mostly a
 * square of side 10. Coordinates run down the screen, so positive turns look clockwise. Results
 * that involve roots or sines are compared with some slack and the rest exactly, which pins down
 * how edges, end points and degenerate input are treated.
 */
#include <gtest/gtest.h>

#include "lib/collections/helper.h"
#include "lib/math/bezier.h"
#include "lib/math/convex_hull.h"
#include "lib/math/mathlib.h"
#include "lib/spare/vector2.h"
#include "lib/utils/util.h"

using namespace lib;

namespace lib {
// The test library finds PrintTo through the argument's namespace, so each one has to stand beside
// its type for failure messages to show coordinates.
void PrintTo(const Vector& v, std::ostream* out) { *out << v.toString(); }
}  // namespace lib
namespace platform {
void PrintTo(const Point& p, std::ostream* out) { *out << pairkit::str(p); }
}  // namespace platform

namespace {

using Points = std::vector<Point>;
const Points square = {{0, 0}, {10, 0}, {10, 10}, {0, 10}};  // clockwise on the screen

void expectNear(Point actual, Point expected, double slack = 1e-9) {
    EXPECT_NEAR(actual.x, expected.x, slack) << pairkit::str(actual);
    EXPECT_NEAR(actual.y, expected.y, slack) << pairkit::str(actual);
}

Bounds box(double xMin, double yMin, double xMax, double yMax) { return {xMin, yMin, xMax, yMax, false}; }

TEST(Numbers, ClampSignAndFold) {
    EXPECT_EQ(clamp(5, 0, 5), 5);
    EXPECT_EQ(clamp(-1, 3, 2), 3);  // the lower limit comes first
    EXPECT_TRUE(clamp2(5, 0, 5).wasClamped);
    EXPECT_FALSE(clamp2(3, 0, 5).wasClamped);
    EXPECT_EQ(sign(-0.1), -1);
    EXPECT_EQ(sign(0), 0);
    // Whole turns are taken off until the angle lies within -180 to 180: 540 becomes 180 and -190
    // becomes 170. Both ends belong to the range, so -180 and 180 stay as they are.
    const std::pair<double, double> folds[] = {{540, 180}, {-190, 170}, {360, 0}, {-180, -180}, {180, 180}};
    for (auto [degrees, folded] : folds) EXPECT_DOUBLE_EQ(angleTranslate(degrees), folded) << degrees;
    EXPECT_DOUBLE_EQ(math::lerp(0, 10, 1.5), 10);
    EXPECT_TRUE(math::isPowerOfTwo(8));
    EXPECT_FALSE(math::isPowerOfTwo(6));
}

TEST(Angles, AreClockwiseOnTheScreen) {
    EXPECT_DOUBLE_EQ(angleOf({0, 0}, {0, 10}), 90);
    EXPECT_DOUBLE_EQ(angleOf({0, 0}, {-10, 0}), 180);
    EXPECT_DOUBLE_EQ(pairkit::angle_between({0, 1}, {1, 0}), -90);
    expectNear(pairkit::rotate(std::numbers::pi / 2, {1, 0}), {0, 1});
    expectNear(rotateAboutPoint({10, 0}, {5, 0}, 90), {5, 5});
    // This one counts the other way round: 90 points up the screen, hence the negative y.
    expectNear(math::forcesByAngle(5, 90), {0, -5});
    const std::pair<Point, double> headings[] = {
        {{10, 0}, 90}, {{0, 10}, 0}, {{0, -10}, -180}, {{10, -10}, 45}, {{-10, 0}, -90}};
    for (auto [to, heading] : headings) EXPECT_DOUBLE_EQ(math::angleBetween({0, 0}, to), heading) << pairkit::str(to);
    EXPECT_DOUBLE_EQ(math::smallestAngleDiff(-175, 175), 10);
}

TEST(Angles, PointsOnOneLineNeverGiveNoNumber) {
    for (int i = 1; i < 200; ++i) {
        // Both points lie in the direction 1 to 3 from the origin. Rounding can push the cosine of
        // the angle between them just above 1, where acos gives no number, so many lengths are
        // tried.
        Point a{0.1 * i, 0.3 * i}, b{0.7 * i, 2.1 * i};
        EXPECT_FALSE(std::isnan(angleAt({0, 0}, a, b))) << i;
        EXPECT_FALSE(std::isnan(util::angleAtVectors({0, 0}, a, {0, 0}, b))) << i;
    }
    EXPECT_TRUE(isPointInAngle({0, 0}, {10, 0}, {0, 10}, {3, 3}));
    EXPECT_FALSE(isPointInAngle({0, 0}, {10, 0}, {0, 10}, {-3, 3}));
}

TEST(Boxes, EdgesBelongToThem) {
    Bounds a = box(0, 0, 10, 10);
    EXPECT_TRUE(checkBoxIntersection(a, box(10, 0, 20, 10)));
    EXPECT_FALSE(checkBoxIntersection(a, box(10, 0, 20, 10), 1));
    EXPECT_FALSE(checkBoxIntersection(a, box(0, 11, 10, 20)));
    Bounds grown = a, far = box(14, 0, 20, 10);
    EXPECT_TRUE(checkBoxIntersection3(grown, far, 2));
    EXPECT_EQ(grown.xMax, 15);
    EXPECT_TRUE(checkBoxInBox(a, a));
    EXPECT_FALSE(checkBoxInBox(box(-1, 0, 5, 5), a));
    EXPECT_TRUE(checkBoxInBox(box(-1, 0, 5, 5), a, 1));
    EXPECT_TRUE(checkPointInBox({10, 10}, a));
    BoxPlace wide = clampBoxInToBox(box(-5, 2, 25, 4), a);
    EXPECT_TRUE(wide.hadToMove);
    // The box is 30 wide and cannot fit into 10, so its left edge is put at 0 and the centre lands
    // at 15; y already fits and stays 3.
    expectNear(wide.centre, {15, 3});
    EXPECT_FALSE(clampBoxInToBox(box(1, 1, 2, 2), a).hadToMove);
}

TEST(Names, HaveTheirLettersAndDiffer) {
    EXPECT_EQ(getUID(0), "");
    EXPECT_EQ(getUID(12).size(), 12u);
    EXPECT_NE(getUID(12), getUID(12));
    EXPECT_EQ(uuid().size(), 32u);
    EXPECT_EQ(uuid().find_first_not_of("0123456789abcdef"), std::string::npos);
}

TEST(Lines, MeetWhereTheyShould) {
    EXPECT_EQ(math::doLinesIntersect({0, 0}, {10, 10}, {10, 10}, {20, 0}), (Point{10, 10}));
    EXPECT_FALSE(math::doLinesIntersect({0, 0}, {10, 0}, {0, 5}, {10, 5}));
    struct Case {
        Point p1, p2, p3, p4;
        std::optional<Point> meeting;
    };
    // Upright lines have no slope to divide by, so they come first in one case and second in
    // another. Segments that overlap on one line give a single point, where the overlap begins:
    // (4, 0) for 0 to 10 against 4 to 20. A crossing beyond an end, as at x = 12, does not count.
    const Case cases[] = {
        {{0, 0}, {10, 10}, {0, 10}, {10, 0}, Point{5, 5}},  {{0, 0}, {10, 0}, {10, 0}, {20, 5}, Point{10, 0}},
        {{0, 0}, {0, 10}, {0, 5}, {0, 20}, Point{0, 5}},    {{0, 0}, {10, 0}, {0, 5}, {10, 5}, {}},
        {{0, 0}, {10, 0}, {4, 0}, {20, 0}, Point{4, 0}},    {{0, 0}, {0, 10}, {-5, 5}, {5, 5}, Point{0, 5}},
        {{-5, 5}, {5, 5}, {0, 0}, {0, 10}, Point{0, 5}},    {{0, 0}, {10, 0}, {12, -5}, {12, 5}, {}},
    };
    for (const Case& c : cases) EXPECT_EQ(util::findIntersection(c.p1, c.p2, c.p3, c.p4), c.meeting);
    EXPECT_EQ(util::detectIntersect({0, 0}, {0, 10}, {-5, 5}, {5, 5}), (Point{0, 5}));
    // Unlike findIntersection, which gives (0, 5) for the same segments, this reports nothing when
    // they lie on one line.
    EXPECT_FALSE(util::detectIntersect({0, 0}, {0, 10}, {0, 5}, {0, 20}));
    EXPECT_FALSE(util::segmentsIntersection({0, 0}, {10, 0}, {0, 5}, {10, 5}));
}

TEST(Lines, NearestPointsAndMirrors) {
    expectNear(math::getClosestPoint({0, 0}, {10, 0}, {15, 5}), {10, 0});
    expectNear(math::getClosestPoint({0, 0}, {10, 0}, {15, 5}, false), {15, 0});
    util::Foot foot = util::projectPointLine({15, 5}, {0, 0}, {10, 0});
    expectNear(foot.point, {15, 0});
    EXPECT_FALSE(foot.isOnSegment);
    util::Hit hit = util::hit({4, 3}, {0, 0}, {10, 0});
    EXPECT_DOUBLE_EQ(hit.squaredDistance, 9);
    EXPECT_DOUBLE_EQ(hit.t, 0.4);
    expectNear(math::reflectPointAcrossLine({{0, 0}, {10, 10}}, {3, 0}), {0, 3});
    expectNear(math::extrudeToLen({0, 0}, {3, 4}, 10), {6, 8});
    expectNear(math::extrudeToLen({0, 0}, {3, 4}, 10, 20), {6, 8});
    expectNear(math::extrudeToLen({0, 0}, {3, 4}, 1, 20), {3, 4});
    // The length 5 is brought into the range 1 to 2, so the point is scaled by 2 / 5. A length
    // already within the range is left alone.
    expectNear(math::extrudeToLen({0, 0}, {3, 4}, 1, 2), {1.2, 1.6});
    // The last argument is a movement, not an end point: (2, -3) + (4, 6) is (6, 3), which the
    // line mirrors to (6, -3).
    auto bounce = math::bouncePointAgainstLine({{0, 0}, {10, 0}}, {2, -3}, {4, 6});
    ASSERT_TRUE(bounce);
    expectNear(bounce->mirroredEnd, {6, -3});
    expectNear(bounce->position, {6, -3});
    expectNear(util::offset(2, {0, 0}, {10, 0}).a, {0, 2});
}

TEST(Curves, OfAnyDegreeKeepTheirWay) {
    const Bezier curve({0, 0, 0, 10, 10, 10, 10, 0});
    Bezier raised = curve.clone(), moved = curve;
    raised.degreeUp();
    moved.translate(1, 2);
    EXPECT_EQ(raised.degree(), 4);
    for (double t : {0.0, 0.3, 1.0}) {
        expectNear(curve.eval(t), math::cubicBezierCurve({0, 0}, {0, 10}, {10, 10}, {10, 0}, t));
        expectNear(raised.eval(t), curve.eval(t));
        expectNear(moved.eval(t), curve.eval(t) + Point{1, 2});
        // The slope is measured from two points close to t. At 0 and 1 one of the steps is
        // dropped, because eval throws outside that range, and the divisor counts the steps that
        // remain.
        expectNear(curve.derivation().eval(t), (curve.eval(t + 1e-7 * (t < 1)) - curve.eval(t - 1e-7 * (t > 0))) *
                                                   (1e7 / ((t < 1) + (t > 0))), 1e-4);
    }
    Bezier halves = curve;
    halves.subdivide();
    // Two cubic halves of four points each are kept in one list, so there are eight points and the
    // joint is stored twice. controlPolygon counts from 1: its 4 and 5 are the indexes 3 and 4,
    // both (5, 7.5).
    EXPECT_EQ(halves.degree(), 7);
    expectNear(halves.controlPoints()[3], curve.eval(0.5));
    EXPECT_EQ(halves.controlPolygon(4, 5), (std::vector<double>{5, 7.5, 5, 7.5}));
    const Points line = math::tableToPoints(curve.polygon());
    EXPECT_EQ(line.size(), 32u);
    // The 32 points start one step after the beginning, so index 7 belongs to t = 8 / 32.
    expectNear(line[7], curve.eval(0.25));
    EXPECT_THROW(curve.eval(1.1), std::out_of_range);
}

TEST(Polygons, SeveralAtOnce) {
    const std::vector<Points> both = {square, {{20, 0}, {30, 0}, {20, 10}}};
    const math::PolygonAreas areas = math::polygonAreas(both);
    EXPECT_EQ(areas.sum, 150);
    EXPECT_EQ(areas.areas[1].area, 50);
    // The result points into the list that was passed in, so that list has to outlive it.
    EXPECT_EQ(math::isPointInPolygons(both, {22, 2}), &both[1]);
    EXPECT_FALSE(math::isPointInPolygons(both, {15, 5}));
}

TEST(RoundBox, DistanceTakesTheCornersOwnRadius) {
    EXPECT_DOUBLE_EQ(math::sdRoundBox({0, 0}, 10, 5, 0, 0, 0, 0), -5);
    EXPECT_DOUBLE_EQ(math::sdRoundBox({12, 0}, 10, 5, 0, 0, 0, 0), 2);
    // The first radius belongs to the corner where x and y are both positive. Its arc is centred
    // at (8, 3), so the corner is 2 * sqrt(2) away from there, less the radius 2.
    EXPECT_NEAR(math::sdRoundBox({10, 5}, 10, 5, 2, 0, 0, 0), 2 * std::sqrt(2) - 2, 1e-12);
    EXPECT_DOUBLE_EQ(math::sdRoundBox({10, -5}, 10, 5, 2, 0, 0, 0), 0);
}

TEST(PointLists, AreaInsideAndOrder) {
    const Points reversed(square.rbegin(), square.rend());
    EXPECT_DOUBLE_EQ(math::polygonArea(square), 100);
    EXPECT_DOUBLE_EQ(math::polygonArea(reversed), 100);
    EXPECT_TRUE(math::isPolygonClockwise(square));
    EXPECT_FALSE(math::isPolygonClockwise(reversed));
    // The answer is true for an outline without a dent and false for one with a dent, so callers
    // have to read it that way round. Fewer than three points give no answer.
    EXPECT_EQ(math::isPolygonConcave(square), true);
    EXPECT_EQ(math::isPolygonConcave({{0, 0}, {10, 0}, {5, 5}, {10, 10}, {0, 10}}), false);
    EXPECT_EQ(math::isPolygonConcave({{0, 0}, {1, 1}}), std::nullopt);
    // Points on the left and upper edges are outside, those on the right and lower edges inside,
    // so a point on an edge shared by two neighbouring squares belongs to just one of them.
    const std::pair<Point, bool> inside[] = {{{5, 5}, true},  {{15, 5}, false}, {{0, 5}, false},
                                             {{5, 0}, false}, {{10, 5}, true},  {{5, 10}, true}};
    for (auto [p, isInside] : inside) EXPECT_EQ(math::isPointInPolygon(square, p), isInside) << pairkit::str(p);
}

TEST(PointLists, SimplifyAndClip) {
    const Points bent = {{0, 0}, {5, 1}, {10, 0}};
    EXPECT_EQ(math::douglasPeucker(bent, 2), (Points{{0, 0}, {10, 0}}));
    EXPECT_EQ(math::douglasPeucker(bent, 0.5), bent);
    // A closed outline keeps its shape although its ends are one point.
    const Points closed = {{0, 0}, {10, 0}, {10, 10}, {0, 10}, {0, 0}};
    EXPECT_EQ(math::douglasPeucker(closed, 1), closed);

    // A repeated point is dropped even when others stand between it and the first one.
    EXPECT_EQ(math::dedupePoints({{0, 0}, {0, 0}, {1, 0}, {0, 0}}), (Points{{0, 0}, {1, 0}}));
    const Points inner = {{2, 2}, {4, 2}, {4, 4}, {2, 4}}, far = {{20, 20}, {30, 20}, {30, 30}, {20, 30}};
    EXPECT_DOUBLE_EQ(math::polygonArea(math::getPolygonIntersection(square, inner)), 4);
    EXPECT_TRUE(math::getPolygonIntersection(square, far).empty());
    std::vector<math::Crossing> crossings = math::polygonLineIntersection(square, {20, 5}, {-5, 5});
    ASSERT_EQ(crossings.size(), 1u);  // the closing edge is not there
    EXPECT_EQ(crossings[0].lineIndex, 1);
    Points withCentre = square;
    withCentre.push_back({5, 5});
    EXPECT_EQ(jarvis(withCentre), (Points{{10, 0}, {10, 10}, {0, 10}, {0, 0}}));
}

TEST(PointLists, OffsetResampleAndCurves) {
    Points smaller = util::zoomPolygon(square, 1);
    EXPECT_EQ(smaller, (Points{{1, 1}, {9, 1}, {9, 9}, {1, 9}}));
    EXPECT_EQ(util::linearInterpolation({{0, 0}, {10, 0}}, 4), (Points{{0, 0}, {4, 0}, {8, 0}, {10, 0}}));

    const Points bend = util::calculateEvenlySpacePoints({0, 0}, {{0, 0}, {100, 0}, {100, 200}}, 30);
    ASSERT_EQ(bend.size(), 5u);  // to 100, 100, by a way of about 162
    // The spacing is kept along the curve, and the straight distance across a bend is a little
    // shorter, hence the slack.
    for (std::size_t i = 1; i < bend.size(); ++i) EXPECT_NEAR(util::length(bend[i - 1], bend[i]), 30, 1.5);
    EXPECT_TRUE(util::calculateEvenlySpacePoints({0, 0}, {{0, 0}, {0, 0}, {0, 0}}, 0).empty());
    Points closed = square;
    closed.push_back(square.front());
    // util::isClockwise takes a closed list and answers the opposite of math::isPolygonClockwise
    // for the same square.
    EXPECT_FALSE(util::isClockwise(closed));
    EXPECT_EQ(bezier::sample({0, 0}, {8, 0}, 4), (Points{{0, 0}, {2, 0}, {4, 0}, {6, 0}}));
    expectNear(bezier::sample({0, 0}, {5, 10}, {10, 0}, 2)[1], {5, 5});
}

TEST(VectorClass, DividesByZeroWithoutHarm) {
    Vector v(3, 4);
    EXPECT_EQ(v.toString(), "(3, 4)");
    EXPECT_DOUBLE_EQ(v.r(), 5);
    EXPECT_EQ(v / 0, v);
    // A point at the very same place is not nearby; one at distance 0.5 is.
    EXPECT_FALSE(v.isNearby(1, v));
    EXPECT_TRUE(v.isNearby(1, Vector(3, 4.5)));
    EXPECT_EQ(Vector().norm(), Vector());
}

}  // namespace
