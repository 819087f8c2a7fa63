/*
 * Builds the ring-like parts: whole rings, halves, a quarter, and shells with gaps for pipes.
 * Their bodies come from an outer and an inner arc, which genFixturePolygons joins point by point
 * into four-cornered pieces, so both arcs must be made with the same number of steps. The small
 * factories pass a form and a point test to baseRingBeam and then set resizing and shader
 * parameters on the shape they get back. Bodies follow the slightly narrowed radii, while point
 * tests use the full stroke.
 */
#include "app/ui/scene_build/scripts/shapes/base_ring_beam.h"
#include "app/ui/scene_build/scripts/shapes/common.h"
#include "app/ui/scene_build/scripts/shapes/shapes.h"

namespace app::parts::shapes {

using namespace geometry;
using common::calcArcLength;

namespace {

// The effect wants shares of the drawn width, so they are worked out anew for the size it is
// given. A gap of 64 at a drawn width of 320 becomes 0.2, and a width of 0, meaning no gap, is
// passed as 1.
auto setRing(double secondWidth) {
    return [=](platform::Effect& effect, const ShapeSize& drawn) {
        effect.set("ring", {ringStrokeWidth / drawn.width, secondWidth > 0 ? secondWidth / drawn.width : 1});
    };
}

// Where the bodies of rings lie: half a unit within the drawn edges. The smallest ones have no hole.
struct Radii {
    double outer, inner;
    explicit Radii(double diameter)
        : outer(diameter / 2 - 0.5), inner(std::max(diameter / 2 - ringStrokeWidth + 0.5, 0.0)) {}
};

// The outer circle, being the longer one, sets the number of steps for both. First and last point
// of a full turn coincide, which closes the ring without an extra piece.
Form ringOf(const ShapeSize& size, double arcLength) {
    const Radii at(size.width);
    const int pieces = steps(2 * M_PI, at.outer, arcLength);
    return {genFixturePolygons(arc({}, at.outer, 0, 2 * M_PI, pieces), arc({}, at.inner, 0, 2 * M_PI, pieces))};
}

Form wholeRing(const ShapeSize& size) { return ringOf(size, calcArcLength(size.width)); }

// Three triangles reach from the ring into its hole.
Form ringWithPaddles(const ShapeSize& size) {
    // Radius of the hole. Below 16 the ring is left without paddles.
    const double hole = size.width / 2 - ringStrokeWidth;
    Form form = ringOf(size, 2 * hole < 128 ? 16 : 32);
    if (hole < 16) return form;
    for (int i = 0; i < 3; ++i) {
        const double angle = i * 2 * M_PI / 3;
        const Point out{std::cos(angle), std::sin(angle)}, side = Point{-out.y, out.x} * 16, base = out * (hole + 8);
        // The tip reaches 6 units into the hole and the base lies 8 units inside the ring's
        // stroke, so that paddle and ring overlap. With a hole of 50 the first paddle has its tip
        // at 44, 0 and its base corners at 58, 16 and 58, -16.
        form.solids.push_back({out * (hole - 6), base + side, base - side});
    }
    return form;
}

// ---- Halves: the lower ones, around the middle of the box's upper edge ----

Points lowerArc(const ShapeSize& size, double radius) {
    // The steps come from the outer radius even when the inner arc is asked for, since lowerRing
    // pairs the two. With y pointing down, the angles from 0 to half a turn run from the right
    // through the bottom to the left.
    const int pieces = steps(M_PI, Radii(size.width).outer, calcArcLength(size.width));
    return arc(middleOfTop(size) + Point{0, 0.5}, radius, 0, M_PI, pieces);
}

Form lowerRing(const ShapeSize& size) {
    const Radii at(size.width);
    return {genFixturePolygons(lowerArc(size, at.outer), lowerArc(size, at.inner))};
}

// isRing opens the hole in the point test and in the effect, but the form is passed separately and
// has to match it.
BeamShape half(const char* effect, std::function<Form(const ShapeSize&)> form, bool isRing) {
    BeamShape shape = baseRingBeam(effect, {90, 0}, std::move(form), [isRing](Point p, const ShapeSize& size) {
        const double inner = isRing ? size.width / 2 - ringStrokeWidth : 0;
        return isInRing(p, middleOfTop(size), inner, size.width / 2);
    });
    shape.resizing = Resizing::even;
    if (isRing) shape.updateSpecialShaderParams = setRing(0);
    return shape;
}

// ---- A quarter, around the box's upper right corner ----

Form quarterRing(const ShapeSize& size) {
    // The radius is the whole width here, not half of it, hence twice the width as the diameter
    // for the arc length. At 100 by 100 the outer arc runs around 50.5, -49.5 from 50.5, 50 to
    // -49, -49.5.
    const double outer = size.width - 0.5, inner = std::max(size.width - ringStrokeWidth + 0.5, 0.0);
    const Point corner{size.width / 2 + 0.5, -size.height / 2 + 0.5};
    const int pieces = steps(M_PI / 2, outer, calcArcLength(2 * size.width));
    return {genFixturePolygons(arc(corner, outer, M_PI / 2, M_PI, pieces), arc(corner, inner, M_PI / 2, M_PI, pieces))};
}

BeamShape quarter() {
    BeamShape shape = baseRingBeam("quarter_circle_ring", {90, 0}, quarterRing, [](Point p, const ShapeSize& size) {
        return isInRing(p, {size.width / 2, -size.height / 2}, size.width - ringStrokeWidth, size.width);
    });
    shape.resizing = Resizing::even;
    shape.updateSpecialShaderParams = setRing(0);
    return shape;
}

// ---- Shells: rings with gaps, whose sides are upright ----

// The angle at which a circle meets the side of a gap. In small shells the inner circle lies within the gap.
double gapAngle(double gap, double radius) { return std::asin(std::min(gap / 2 / std::max(radius, 1e-6), 1.0)); }

// From one gap to the next: `from` and `to` are the middles of the gaps.
std::vector<Points> shellBetween(double diameter, double pipeStrokeWidth, double from, double to) {
    const Radii at(diameter);
    const double outerGap = gapAngle(pipeStrokeWidth, at.outer), innerGap = gapAngle(pipeStrokeWidth, at.inner);
    // Counts steps on what the gaps leave of the outer arc; the inner one sweeps less but must use
    // the same count.
    const int pieces = steps(to - from - 2 * outerGap, at.outer, calcArcLength(diameter));
    return genFixturePolygons(arc({}, at.outer, from + outerGap, to - outerGap, pieces),
                              arc({}, at.inner, from + innerGap, to - innerGap, pieces));
}

BeamShape shell(const char* effect, double pipeStrokeWidth, double least, bool isOpenAtTop) {
    auto form = [=](const ShapeSize& size) {
        constexpr double up = -M_PI / 2, down = M_PI / 2;
        // With the single gap at the bottom, one arc goes from that gap all the way round to it
        // again. With two gaps, the right half runs from top to bottom and the left half back up.
        if (!isOpenAtTop) return Form{shellBetween(size.width, pipeStrokeWidth, down, down + 2 * M_PI)};
        Form form{shellBetween(size.width, pipeStrokeWidth, up, down)};
        append(form.solids, shellBetween(size.width, pipeStrokeWidth, down, down + M_PI));
        return form;
    };
    auto contains = [=](Point p, const ShapeSize& size) {
        // Takes out the upright strip of the gap before the ring is tested. In a shell closed at
        // the top only the lower half of the strip is open, so with a gap of 192 the point 50,
        // -150 goes on to the ring test there, but is refused in a shell open at both ends.
        if (std::abs(p.x) <= pipeStrokeWidth / 2 && (isOpenAtTop || p.y >= 0)) return false;
        return isInRing(p, {}, size.width / 2 - ringStrokeWidth, size.width / 2);
    };
    BeamShape shape = baseRingBeam(effect, {least, 0}, form, contains);
    shape.resizing = Resizing::even;
    shape.updateSpecialShaderParams = setRing(pipeStrokeWidth);
    return shape;
}

BeamShape ring(const char* effect, Form (*form)(const ShapeSize&)) {
    BeamShape shape = baseRingBeam(effect, {90, 0}, form, [](Point p, const ShapeSize& size) {
        return isInRing(p, {}, size.width / 2 - ringStrokeWidth, size.width / 2);
    });
    shape.isCircle = true;
    shape.resizing = Resizing::evenUnturned;
    shape.updateSpecialShaderParams = setRing(0);
    return shape;
}

}  // namespace

const BeamShape circleRing = ring("circle_ring", wholeRing);
// Its paddles belong to the body only: the point test is the one of a plain ring.
const BeamShape launcher = [] {
    BeamShape shape = ring("rainbow_ring", ringWithPaddles);
    shape.canBePinned = false;
    return shape;
}();

const BeamShape halfCircleRing = half("half_circle_ring", lowerRing, true);
// The arc alone is the polygon; the edge from its last point back to the first makes the flat
// upper side.
const BeamShape halfCircle = half(
    "sd_half_circle", [](const ShapeSize& size) { return Form{{lowerArc(size, Radii(size.width).outer)}}; }, false);
const BeamShape quarterCircleRing = quarter();

// Both organizer shells use the same effect, which learns the width of the gap through setRing.
const BeamShape organizerShell = shell("organizer_shell", 64, 120, true);
const BeamShape organizerShell2 = shell("organizer_shell", 192, 320, true);
const BeamShape launcherShell = shell("launcher_shell", 192, 320, false);

}  // namespace app::parts::shapes
