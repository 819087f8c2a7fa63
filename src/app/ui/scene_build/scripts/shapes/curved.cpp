#include "app/ui/scene_build/scripts/common.h"
#include "app/ui/scene_build/scripts/shapes/geometry.h"
#include "app/ui/scene_build/scripts/shapes/shapes.h"

namespace app::parts::shapes {

using namespace geometry;

namespace {

constexpr double thickness = 48;  // of arms and walls

// A quarter turn or less that joins an upper left to a lower right point. It arrives upright at the upper one where it is
// tall, and lies flat at the lower one where it is wide.
struct Curve {
    double radius, sweep, startAngle;
    Point middle;

    Curve(Point upper, Point lower) {
        const double width = std::max(lower.x - upper.x, 1.0), height = std::max(lower.y - upper.y, 1.0);
        const double half = std::atan2(std::min(width, height), std::max(width, height));
        radius = std::hypot(width, height) / (2 * std::sin(half));
        sweep = 2 * half;
        const bool isTall = height >= width;
        startAngle = isTall ? M_PI - sweep : M_PI / 2;
        middle = isTall ? Point{upper.x + radius, upper.y} : Point{lower.x, lower.y - radius};
    }
    // From the lower point up.
    Points line() const {
        const int pieces = steps(sweep, radius, common::calcArcLength(2 * radius));
        return arc(middle, radius, startAngle, startAngle + sweep, pieces);
    }
    bool isHollow(Point p) const { return std::hypot(p.x - middle.x, p.y - middle.y) < radius - 1e-6; }
};

Curve flank(const ShapeSize& size) {
    return {{0, -size.height / 2}, {size.width / 2, size.height / 2}};
}
Form peak(const ShapeSize& size) {
    const Points right = flank(size).line();
    return {band(mirrored(right, -1, 1), right)};
}

Curve faceOfBlock(const ShapeSize& size) {
    return {{thickness - size.width / 2, -size.height / 2}, {size.width / 2, size.height / 2 - thickness}};
}
Form block(const ShapeSize& size) {
    const Points face = faceOfBlock(size).line(), corners = inset(size, fixtureOffset);
    const Point upperLeft = corners[0], lowerRight = corners[2], lowerLeft = corners[3];
    Form form{fan(lowerLeft, face)};
    form.solids.push_back({lowerRight, lowerLeft, face.front()});
    form.solids.push_back({lowerLeft, upperLeft, face.back()});
    return form;
}

// ---- Corners: two arms along the left and the lower edge; the square of their corner is rounded within ----

constexpr double squareOfCorner = 96, squareOfElbow = 160;

Point middleOfBend(const ShapeSize& size, double square) {
    return {square - size.width / 2, size.height / 2 - square};
}

// How far a point lies outside a box that reaches from the part's upper right corner to `from` units before its left and its
// lower edge, and whose lower left corner is round.
double outsideOf(Point p, const ShapeSize& size, double from, double radius) {
    const double left = from - size.width / 2 - p.x, below = p.y - (size.height / 2 - from);
    const Point q{left + radius, below + radius};
    return std::hypot(std::max(q.x, 0.0), std::max(q.y, 0.0)) + std::min(std::max(q.x, q.y), 0.0) - radius;
}

std::vector<Points> bracket(const ShapeSize& size, double square) {
    const double inner = square - thickness + 1;
    const Points corners = inset(size, fixtureOffset);
    const Point upperLeft = corners[0], lowerRight = corners[2], lowerLeft = corners[3];
    const Points bend = arc(middleOfBend(size, square), inner, M_PI / 2, M_PI, steps(M_PI / 2, inner, 16));
    std::vector<Points> pieces = fan(lowerLeft, bend);
    pieces.push_back({lowerRight, lowerLeft, bend.front(), lowerRight - Point{0, thickness - fixtureOffset}});
    pieces.push_back({lowerLeft, upperLeft, upperLeft + Point{thickness - fixtureOffset, 0}, bend.back()});
    return pieces;
}

Form elbow(const ShapeSize& size) {
    Form form{bracket(size, squareOfElbow)};
    const double outer = squareOfElbow - thickness, x = size.width / 2, y = size.height / 2;
    const Point middle = middleOfBend(size, squareOfElbow);
    const int pieces = steps(M_PI / 2, outer + 1, 16);
    const Points bend = arc(middle, thickness - 1, M_PI / 2, M_PI, pieces);
    append(form.solids, fan(middle, bend));
    form.solids.push_back({middle, {x - 1, middle.y}, {x - 1, bend.front().y}, bend.front()});
    form.solids.push_back({{bend.back().x, 1 - y}, {middle.x, 1 - y}, middle, bend.back()});
    return form;
}

bool isOnElbow(Point p, const ShapeSize& size) {
    if (outsideOf(p, size, thickness, squareOfElbow - thickness) > 0) return true;  // the outer wall
    if (outsideOf(p, size, squareOfElbow - thickness, thickness) > 0) return false;  // the channel
    return outsideOf(p, size, squareOfElbow, 0) > 0;
}

auto setRing(double thickness, double square) {
    return [=](platform::Effect& effect, const ShapeSize& drawn) {
        const double second = square > 0 ? square / drawn.width : drawn.height < drawn.width ? 0 : 1;
        effect.set("ring", {thickness / drawn.width, second});
    };
}

}  // namespace

const BeamShape curvedAlternator{.effect = "curved_alternator",
                                 .isOnGrid = true,
                                 .hasCentre = false,
                                 .least = {120, 120},
                                 .form = peak,
                                 .contains = [](Point p, const ShapeSize& size) {
                                     return !flank(size).isHollow({std::abs(p.x), p.y});
                                 },
                                 .setParameters = setRing(0, 0)};

const BeamShape curvedBlock{.effect = "curved_block",
                            .isOnGrid = true,
                            .hasCentre = false,
                            .least = {120, 120},
                            .form = block,
                            .contains = [](Point p, const ShapeSize& size) { return !faceOfBlock(size).isHollow(p); },
                            .setParameters = setRing(thickness, 0)};

const BeamShape curvedCorner{.effect = "curved_corner",
                             .isOnGrid = true,
                             .hasCentre = false,
                             .least = {124, 124},
                             .form = [](const ShapeSize& size) { return Form{bracket(size, squareOfCorner)}; },
                             .contains = [](Point p, const ShapeSize& size) {
                                 return outsideOf(p, size, thickness, squareOfCorner - thickness) > 0;
                             },
                             .setParameters = setRing(thickness, squareOfCorner)};

const BeamShape elbowCorner{.effect = "elbow_corner",
                            .isOnGrid = true,
                            .hasCentre = false,
                            .least = {170, 170},
                            .form = elbow,
                            .contains = isOnElbow,
                            .setParameters = setRing(thickness, squareOfElbow)};

}  // namespace app::parts::shapes
