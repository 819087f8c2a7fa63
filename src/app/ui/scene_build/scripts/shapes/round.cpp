/*
 * Builds the parts with curved outlines: discs, ellipse, capsule, cone, a plate with a
 * capsule-shaped hole, and the snail cam. A form yields either a plain radius or polygons that
 * follow the curve in short steps, while the point tests work with exact distances and need no
 * polygon. Capsule and plate are worked out lying along x only; upright ones are turned into that
 * position for the test and back out of it for the body. Cone functions also need two diameters,
 * which a ShapeSize doesn't hold, so they stand outside the unnamed namespace and take them as
 * arguments.
 */
#include "app/ui/scene_build/scripts/shapes/base_ring_beam.h"
#include "app/ui/scene_build/scripts/shapes/common.h"
#include "app/ui/scene_build/scripts/shapes/shapes.h"

namespace app::parts::shapes {

using namespace geometry;
using common::calcArcLength;

namespace {

// Distance to a line along x from -halfLength to halfLength: with 30, the point 50, 15 is nearest
// to the end at 30, 0, which gives hypot(20, 15) = 25. std::clamp needs halfLength not below 0, so
// callers first see to it that the width is the longer side.
double distanceToBar(Point p, double halfLength) {
    return std::hypot(p.x - std::clamp(p.x, -halfLength, halfLength), p.y);
}

// ---- Capsule ----

Points lyingCapsule(double length, double thickness) {
    const double arcLength = thickness < 128 ? 16 : 32;
    const double half = (length - thickness - 1) / 2, radius = (thickness - 1) / 2;
    Outline outline(arcLength);
    // Runs clockwise on the screen, from the bottom of the left end through its far left to the
    // top. The straight sides then lead to the right end and back.
    outline.addArc({-half, 0}, radius, -270, -90, arcLength);
    outline.add({-half, -radius});
    outline.add({half, -radius});
    outline.addArc({half, 0}, radius, -90, 90, arcLength);
    outline.add({half, radius});
    // This is where the first arc began, the repeated point that closed() deals with.
    outline.add({-half, radius});
    return outline.closed();
}

Points standing(Points lying) {
    // A quarter turn rather than a swap of x and y, since a swap would reverse the direction in
    // which the corners run.
    for (Point& p : lying) p = {-p.y, p.x};
    return lying;
}

Form capsuleForm(const ShapeSize& size) {
    // With nearly equal sides there is no straight part left, so a true circle replaces the
    // polygon.
    if (std::abs(size.width - size.height) < 0.1) return {.radius = size.width / 2 - 1};
    if (size.width > size.height) return {{lyingCapsule(size.width, size.height)}};
    return {{standing(lyingCapsule(size.height, size.width))}};
}

bool isInCapsule(Point p, const ShapeSize& size) {
    // A capsule is symmetric about both axes, so swapping the coordinates is enough here. The
    // swapped size is wider than high, so the call goes only one level deep.
    if (size.width < size.height) return isInCapsule({p.y, p.x}, {size.height, size.width});
    return distanceToBar(p, (size.width - size.height) / 2) <= size.height / 2;
}

// ---- A plate with a hole like a capsule, 32 units within its edges ----

constexpr double rimOfPlate = 32;

// Where a ray from a middle of the hole's end leaves the plate.
Point onEdge(Point middle, double angle, double halfWidth, double halfHeight) {
    const double c = std::cos(angle), s = std::sin(angle);
    // Expects a middle on the x axis and a ray that doesn't point left. A ray along an axis never
    // meets the edge parallel to it, so that way counts as infinite and the other one wins.
    const double toSide = std::abs(c) < 1e-9 ? INFINITY : (halfWidth - middle.x) / std::abs(c);
    const double toTop = std::abs(s) < 1e-9 ? INFINITY : halfHeight / std::abs(s);
    const double way = std::min(toSide, toTop);
    return middle + Point{way * c, way * s};
}

// The hole lies along x.
std::vector<Points> lyingFrame(double width, double height) {
    const double x = width / 2 - 0.5, y = height / 2 - 0.5;
    // At 200 by 100 the hole is 36 thick and its ends are centred at -50 and 50. The body's hole
    // gets a radius of 19 instead of 18, one unit wider than the hole in the point test.
    const double thickness = std::max(height - 2 * rimOfPlate, 0.0), half = (width - height) / 2;
    const double radius = thickness / 2 + 1;
    std::vector<Points> right;
    // Up to the corner, along the side, and from the other corner: some pieces end in the corners themselves.
    const double stops[] = {-M_PI / 2, -M_PI / 4, M_PI / 4, M_PI / 2};
    for (int i = 0; i < 3; ++i) {
        const int pieces = steps(stops[i + 1] - stops[i], radius, calcArcLength(thickness));
        const Points inner = arc({half, 0}, radius, stops[i], stops[i + 1], pieces);
        Points outer;
        // One point more than pieces, as arc() gives, so that outer and inner points pair up.
        for (int at = 0; at <= pieces; ++at)
            outer.push_back(onEdge({half, 0}, stops[i] + (stops[i + 1] - stops[i]) * at / pieces, x, y));
        append(right, genFixturePolygons(outer, inner));
    }
    std::vector<Points> frame = right;
    for (const Points& piece : right) frame.push_back(mirrored(piece, -1, 1));
    // In a square plate the two ends meet in the middle, and boxes between them would have no
    // width.
    if (half > 0) {
        frame.push_back(box(-half, -y, half, -radius));
        frame.push_back(box(-half, radius, half, y));
    }
    return frame;
}

Form frameForm(const ShapeSize& size) {
    if (size.width >= size.height) return {lyingFrame(size.width, size.height)};
    Form form{lyingFrame(size.height, size.width)};
    for (Points& piece : form.solids) piece = standing(piece);
    return form;
}

bool isOnFrame(Point p, const ShapeSize& size) {
    if (size.width < size.height) return isOnFrame({p.y, p.x}, {size.height, size.width});
    // Only tells the plate from its hole; the outer edges are not tested. At 200 by 100 the point
    // 0, 20 is on the plate and 0, 10 in the hole.
    return distanceToBar(p, (size.width - size.height) / 2) > size.height / 2 - rimOfPlate;
}

// ---- Snail cam: its radius doubles in one turn, from the top round by the right ----

struct Spiral {
    double wUnit;
    Point middle;
    explicit Spiral(const ShapeSize& size) : wUnit(size.width / 3), middle{wUnit / 4, wUnit / 4} {}
    double radius(double turn) const { return std::max((1 + turn) * wUnit - 2, 0.0); }
};

// A slice for each sixth of the turn. The rim has a corner every 10 degrees.
Form camForm(const ShapeSize& size) {
    const Spiral spiral(size);
    Form form;
    for (int from = 0; from < 360; from += 60) {
        Points& slice = form.solids.emplace_back(Points{spiral.middle});
        // Both ends are included, so neighbouring slices share a rim point and leave no gap. A
        // slice has eight corners: the middle and seven on the rim. The last ends at the top with
        // the large radius where the first began with the small one, which makes the cam's step.
        for (int degrees = from; degrees <= from + 60; degrees += 10) {
            const double angle = degrees * M_PI / 180, radius = spiral.radius(degrees / 360.0);
            slice.push_back(spiral.middle + Point{radius * std::sin(angle), -radius * std::cos(angle)});
        }
    }
    return form;
}

bool isOnCam(Point p, const ShapeSize& size) {
    const Spiral spiral(size);
    const Point q = p - spiral.middle;
    // Turns the direction into the same share of a turn as in camForm: 0 at the top, 0.25 to the
    // right, 0.5 at the bottom and 0.75 to the left. The signs put the jump of atan2 at the top,
    // where the cam has its step.
    const double turn = std::atan2(-q.x, q.y) / (2 * M_PI) + 0.5;
    return std::hypot(q.x, q.y) <= spiral.radius(turn);
}

// ---- Round ----

Form ellipseForm(const ShapeSize& size) {
    constexpr int pieces = 32;
    const double x = size.width / 2 - 1, y = size.height / 2 - 1;
    // A unit circle, stretched to the half sizes below. The last point of the full turn repeats
    // the first and is dropped.
    Points outline = arc({}, 1, 0, 2 * M_PI, pieces);
    outline.pop_back();
    return {{mirrored(outline, x, y)}};
}

}  // namespace

// ---- Cone: the hull of two discs that touch the ends of the box ----

Form coneForm(const ShapeSize& size, double ra, double rb) {
    // ra and rb are diameters. The discs lie on the x axis and end half a unit within the box.
    const double a = ra / 2, b = rb / 2, half = (size.width - 1) / 2;
    const Point left{a - half, 0}, right{half - b, 0};
    const double apart = right.x - left.x;
    if (apart <= std::abs(a - b)) {  // one disc holds the other
        Points disc = arc(a > b ? left : right, std::max(a, b), 0, 2 * M_PI, 32);
        disc.pop_back();
        return {{disc}};
    }
    // Angle between the axis and the point where the common tangent touches. Radii 50 and 20 with
    // middles 60 apart give acos(0.5), 60 degrees: the left arc runs from -300 to -60 and the
    // right one from -60 to 60. The return above keeps the quotient within the range of acos.
    const double tangent = std::acos((a - b) / apart), degrees = tangent * 180 / M_PI;
    const double arcLength = calcArcLength(ra), arcLength2 = calcArcLength(rb);
    const Point up{std::cos(tangent), -std::sin(tangent)}, down{up.x, -up.y};
    Outline outline(arcLength);
    outline.addArc(left, a, degrees - 360, -degrees, arcLength);
    outline.add(left + up * a);
    outline.add(right + up * b);
    // The discs may differ much in size, so the least distance between points has to change before
    // the second arc, or a small disc could lose its corners.
    outline.setArcLength(arcLength2);
    outline.addArc(right, b, -degrees, degrees, arcLength2);
    outline.add(right + down * b);
    outline.add(left + down * a);
    return {{outline.closed()}};
}

bool isOnCone(Point p, const ShapeSize& size, double ra, double rb) {
    const double a = ra / 2, b = rb / 2, apart = size.width - a - b;
    // The cone is the same above and below its axis, so one tangent is enough.
    p = {p.x + size.width / 2 - a, std::abs(p.y)};  // seen from the middle of the left disc
    if (std::hypot(p.x, p.y) <= a + 1e-6 || std::hypot(p.x - apart, p.y) <= b + 1e-6) return true;
    if (apart <= std::abs(a - b)) return false;
    // Turns the point into the direction of the tangent. Between the two touching points it is
    // inside if its distance across is at most a. With radii 50 and 20 and 60 apart, the point 40,
    // 34 is in neither disc, but 0.5 * 40 + 0.866 * 34 = 49.4 puts it inside.
    const double s = (a - b) / apart, c = std::sqrt(1 - s * s), along = c * p.x - s * p.y;
    return along >= 0 && along <= c * apart && s * p.x + c * p.y <= a + 1e-6;
}

const BeamShape roundedCone{.effect = "rounded_cone"};

const BeamShape circle{.effect = "sd_circle",
                       .isCircle = true,
                       .resizing = Resizing::evenUnturned,
                       .form = [](const ShapeSize& size) { return Form{.radius = size.width / 2 - 1}; },
                       .contains = [](Point p, const ShapeSize& size) {
                           return std::hypot(p.x, p.y) <= size.width / 2 + 1e-6;
                       }};

const BeamShape ellipse{.effect = "sd_ellipse",
                        .least = {24, 24},
                        .form = ellipseForm,
                        .contains = [](Point p, const ShapeSize& size) {
                            return std::hypot(p.x / size.width, p.y / size.height) <= 0.5 + 1e-9;
                        }};

const BeamShape capsule{.effect = "capsule",
                        .isRowLimiting = false,
                        .isHeightFixed = true,
                        .form = capsuleForm,
                        .contains = isInCapsule};

const BeamShape capsuleHole = [] {
    BeamShape shape = baseRingBeam("capsule_hole", {90, 90}, frameForm, isOnFrame);
    shape.updateSpecialShaderParams = [](platform::Effect& effect, const ShapeSize& drawn) {
        // The effect takes the hole as shares of the drawn size: 200 by 100 gives 0.68 and 0.36.
        const double hole = 2 * rimOfPlate;
        effect.set("hole", {1 - hole / drawn.width, 1 - hole / drawn.height});
    };
    return shape;
}();

// Its centre is the point its radius is measured from, which lies right of and below the middle of
// the box.
const BeamShape snailCam{.effect = "snail_cam",
                         .marginX = 6,
                         .marginY = 6,
                         .outline = 4.5,  // its effect counts in larger steps
                         .texture = ground,
                         .resizing = Resizing::even,
                         .showsCentreInRun = true,
                         .isRowLimiting = false,
                         .form = camForm,
                         .contains = isOnCam,
                         .centre = [](const ShapeSize& size) { return Spiral(size).middle; }};

}  // namespace app::parts::shapes
