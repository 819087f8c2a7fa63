#include "app/ui/scene_build/scripts/common.h"
#include "app/ui/scene_build/scripts/shapes/geometry.h"
#include "app/ui/scene_build/scripts/shapes/shapes.h"

namespace app::parts::shapes {

using namespace geometry;
using common::calcArcLength;

namespace {

constexpr double thickness = 48;

bool isInBand(Point p, Point middle, double inner, double outer) {
    return isBetween(std::hypot(p.x - middle.x, p.y - middle.y), inner, outer);
}

auto setRing(double secondWidth) {
    return [=](platform::Effect& effect, const ShapeSize& drawn) {
        effect.set("ring", {thickness / drawn.width, secondWidth > 0 ? secondWidth / drawn.width : 1});
    };
}

// Where the bodies of rings lie: half a unit within the drawn edges. The smallest ones have no hole.
struct Radii {
    double outer, inner;
    explicit Radii(double diameter) : outer(diameter / 2 - 0.5), inner(std::max(diameter / 2 - thickness + 0.5, 0.0)) {}
};

Form ringOf(const ShapeSize& size, double pieceLength) {
    const Radii at(size.width);
    const int pieces = steps(2 * M_PI, at.outer, pieceLength);
    return {band(arc({}, at.outer, 0, 2 * M_PI, pieces), arc({}, at.inner, 0, 2 * M_PI, pieces))};
}

Form wholeRing(const ShapeSize& size) { return ringOf(size, calcArcLength(size.width)); }

// Three triangles reach from the ring into its hole.
Form ringWithPaddles(const ShapeSize& size) {
    const double hole = size.width / 2 - thickness;
    Form form = ringOf(size, 2 * hole < 128 ? 16 : 32);
    if (hole < 16) return form;
    for (int i = 0; i < 3; ++i) {
        const double angle = i * 2 * M_PI / 3;
        const Point out{std::cos(angle), std::sin(angle)}, side = Point{-out.y, out.x} * 16, base = out * (hole + 8);
        form.solids.push_back({out * (hole - 6), base + side, base - side});
    }
    return form;
}

// ---- Halves: the lower ones, around the middle of the box's upper edge ----

Point middleOfTop(const ShapeSize& size) { return {0, -size.height / 2}; }

Points lowerArc(const ShapeSize& size, double radius) {
    const int pieces = steps(M_PI, Radii(size.width).outer, calcArcLength(size.width));
    return arc(middleOfTop(size) + Point{0, 0.5}, radius, 0, M_PI, pieces);
}

Form lowerRing(const ShapeSize& size) {
    const Radii at(size.width);
    return {band(lowerArc(size, at.outer), lowerArc(size, at.inner))};
}

BeamShape half(const char* effect, std::function<Form(const ShapeSize&)> form, bool isRing) {
    return {.effect = effect,
            .isPolygon = true,
            .isOnGrid = true,
            .hasCentre = false,
            .least = {90, 0},
            .form = std::move(form),
            .contains = [isRing](Point p, const ShapeSize& size) {
                const double inner = isRing ? size.width / 2 - thickness : 0;
                return isInBand(p, middleOfTop(size), inner, size.width / 2);
            }};
}

// ---- A quarter, around the box's upper right corner ----

Form quarterRing(const ShapeSize& size) {
    const double outer = size.width - 0.5, inner = std::max(size.width - thickness + 0.5, 0.0);
    const Point corner{size.width / 2 + 0.5, -size.height / 2 + 0.5};
    const int pieces = steps(M_PI / 2, outer, calcArcLength(2 * size.width));
    return {band(arc(corner, outer, M_PI / 2, M_PI, pieces), arc(corner, inner, M_PI / 2, M_PI, pieces))};
}

// ---- Shells: rings with gaps, whose sides are upright ----

// The angle at which a circle meets the side of a gap. In small shells the inner circle lies within the gap.
double gapAngle(double gap, double radius) { return std::asin(std::min(gap / 2 / std::max(radius, 1e-6), 1.0)); }

// From one gap to the next: `from` and `to` are the middles of the gaps.
std::vector<Points> shellBetween(double diameter, double gap, double from, double to) {
    const Radii at(diameter);
    const double outerGap = gapAngle(gap, at.outer), innerGap = gapAngle(gap, at.inner);
    const int pieces = steps(to - from - 2 * outerGap, at.outer, calcArcLength(diameter));
    return band(arc({}, at.outer, from + outerGap, to - outerGap, pieces),
                arc({}, at.inner, from + innerGap, to - innerGap, pieces));
}

BeamShape shell(const char* effect, double gap, double least, bool isOpenAtTop) {
    BeamShape shape{.effect = effect,
                    .isPolygon = true,
                    .isOnGrid = true,
                    .hasCentre = false,
                    .least = {least, 0},
                    .setParameters = setRing(gap)};
    shape.form = [=](const ShapeSize& size) {
        constexpr double up = -M_PI / 2, down = M_PI / 2;
        if (!isOpenAtTop) return Form{shellBetween(size.width, gap, down, down + 2 * M_PI)};
        Form form{shellBetween(size.width, gap, up, down)};
        append(form.solids, shellBetween(size.width, gap, down, down + M_PI));
        return form;
    };
    shape.contains = [=](Point p, const ShapeSize& size) {
        if (std::abs(p.x) <= gap / 2 && (isOpenAtTop || p.y >= 0)) return false;
        return isInBand(p, {}, size.width / 2 - thickness, size.width / 2);
    };
    return shape;
}

BeamShape ring(const char* effect, Form (*form)(const ShapeSize&)) {
    return {.effect = effect,
            .isCircle = true,
            .isOnGrid = true,
            .hasCentre = false,
            .least = {90, 0},
            .form = form,
            .contains = [](Point p, const ShapeSize& size) {
                return isInBand(p, {}, size.width / 2 - thickness, size.width / 2);
            },
            .setParameters = setRing(0)};
}

BeamShape withRing(BeamShape shape) {
    shape.setParameters = setRing(0);
    return shape;
}

}  // namespace

const BeamShape circleRing = ring("circle_ring", wholeRing);
const BeamShape launcher = [] {
    BeamShape shape = ring("rainbow_ring", ringWithPaddles);
    shape.canBePinned = false;
    return shape;
}();

const BeamShape halfCircleRing = withRing(half("half_circle_ring", lowerRing, true));

const BeamShape halfCircle =
    half("sd_half_circle", [](const ShapeSize& size) { return Form{{lowerArc(size, Radii(size.width).outer)}}; }, false);

const BeamShape quarterCircleRing{.effect = "quarter_circle_ring",
                                  .isPolygon = true,
                                  .isOnGrid = true,
                                  .hasCentre = false,
                                  .least = {90, 0},
                                  .form = quarterRing,
                                  .contains = [](Point p, const ShapeSize& size) {
                                      return isInBand(p, {size.width / 2, -size.height / 2}, size.width - thickness,
                                                      size.width);
                                  },
                                  .setParameters = setRing(0)};

const BeamShape organizerShell = shell("organizer_shell", 64, 120, true);
const BeamShape organizerShell2 = shell("organizer_shell", 192, 320, true);
const BeamShape launcherShell = shell("launcher_shell", 192, 320, false);

}  // namespace app::parts::shapes
