#include "app/ui/scene_build/scripts/shapes/base_ring_beam.h"
#include "app/ui/scene_build/scripts/shapes/common.h"
#include "app/ui/scene_build/scripts/shapes/shapes.h"

namespace app::parts::shapes {

using namespace geometry;

namespace {

// A quarter turn or less that joins an upper left to a lower right point. It arrives upright at the upper one where it
// is tall, and lies flat at the lower one where it is wide.
struct Curve {
    double mr, totalArc, startAngle;  // mr: its radius
    Point middle;

    Curve(Point upper, Point lower) {
        const double width = std::max(lower.x - upper.x, 1.0), height = std::max(lower.y - upper.y, 1.0);
        const double half = std::atan2(std::min(width, height), std::max(width, height));
        mr = std::hypot(width, height) / (2 * std::sin(half));
        totalArc = 2 * half;
        const bool isTall = height >= width;
        startAngle = isTall ? M_PI - totalArc : M_PI / 2;
        middle = isTall ? Point{upper.x + mr, upper.y} : Point{lower.x, lower.y - mr};
    }
    // From the lower point up.
    Points line() const {
        const int pieces = steps(totalArc, mr, common::calcArcLength(2 * mr));
        return arc(middle, mr, startAngle, startAngle + totalArc, pieces);
    }
    bool isHollow(Point p) const { return std::hypot(p.x - middle.x, p.y - middle.y) < mr - 1e-6; }
};

Curve flank(const ShapeSize& size) {
    return {{0, -size.height / 2}, {size.width / 2, size.height / 2}};
}
Form peak(const ShapeSize& size) {
    const Points right = flank(size).line();
    return {genFixturePolygons(mirrored(right, -1, 1), right)};
}
bool isOnPeak(Point p, const ShapeSize& size) { return !flank(size).isHollow({std::abs(p.x), p.y}); }

Curve faceOfBlock(const ShapeSize& size) {
    return {{ringStrokeWidth - size.width / 2, -size.height / 2}, {size.width / 2, size.height / 2 - ringStrokeWidth}};
}
Form block(const ShapeSize& size) {
    const Points face = faceOfBlock(size).line(), corners = inset(size, fixtureOffset);
    const Point upperLeft = corners[0], lowerRight = corners[2], lowerLeft = corners[3];
    Form form{fan(lowerLeft, face)};
    form.solids.push_back({lowerRight, lowerLeft, face.front()});
    form.solids.push_back({lowerLeft, upperLeft, face.back()});
    return form;
}
bool isOnBlock(Point p, const ShapeSize& size) { return !faceOfBlock(size).isHollow(p); }

// ---- Corners: two arms along the left and the lower edge; the square of their corner is rounded within ----

constexpr double widthOfCorner = 96, widthOfElbow = 160;

Point middleOfBend(const ShapeSize& size, double cornerWidth) {
    return {cornerWidth - size.width / 2, size.height / 2 - cornerWidth};
}

// How far a point lies outside a box that reaches from the part's upper right corner to `from` units before its left
// and its lower edge, and whose lower left corner is round.
double outsideOf(Point p, const ShapeSize& size, double from, double radius) {
    const double left = from - size.width / 2 - p.x, below = p.y - (size.height / 2 - from);
    const Point q{left + radius, below + radius};
    return std::hypot(std::max(q.x, 0.0), std::max(q.y, 0.0)) + std::min(std::max(q.x, q.y), 0.0) - radius;
}

std::vector<Points> bracket(const ShapeSize& size, double cornerWidth) {
    const double inner = cornerWidth - ringStrokeWidth + 1;
    const Points corners = inset(size, fixtureOffset);
    const Point upperLeft = corners[0], lowerRight = corners[2], lowerLeft = corners[3];
    const Points bend = arc(middleOfBend(size, cornerWidth), inner, M_PI / 2, M_PI, steps(M_PI / 2, inner, 16));
    std::vector<Points> pieces = fan(lowerLeft, bend);
    pieces.push_back({lowerRight, lowerLeft, bend.front(), lowerRight - Point{0, ringStrokeWidth - fixtureOffset}});
    pieces.push_back({lowerLeft, upperLeft, upperLeft + Point{ringStrokeWidth - fixtureOffset, 0}, bend.back()});
    return pieces;
}

Form corner(const ShapeSize& size) { return {bracket(size, widthOfCorner)}; }
bool isOnCorner(Point p, const ShapeSize& size) {
    return outsideOf(p, size, ringStrokeWidth, widthOfCorner - ringStrokeWidth) > 0;
}

Form elbow(const ShapeSize& size) {
    Form form{bracket(size, widthOfElbow)};
    const double outer = widthOfElbow - ringStrokeWidth, x = size.width / 2, y = size.height / 2;
    const Point middle = middleOfBend(size, widthOfElbow);
    const int pieces = steps(M_PI / 2, outer + 1, 16);
    const Points bend = arc(middle, ringStrokeWidth - 1, M_PI / 2, M_PI, pieces);
    append(form.solids, fan(middle, bend));
    form.solids.push_back({middle, {x - 1, middle.y}, {x - 1, bend.front().y}, bend.front()});
    form.solids.push_back({{bend.back().x, 1 - y}, {middle.x, 1 - y}, middle, bend.back()});
    return form;
}

bool isOnElbow(Point p, const ShapeSize& size) {
    if (outsideOf(p, size, ringStrokeWidth, widthOfElbow - ringStrokeWidth) > 0) return true;  // the outer wall
    if (outsideOf(p, size, widthOfElbow - ringStrokeWidth, ringStrokeWidth) > 0) return false;  // the channel
    return outsideOf(p, size, widthOfElbow, 0) > 0;
}

BeamShape curved(const char* effect, double least, Form (*form)(const ShapeSize&),
                 bool (*contains)(Point, const ShapeSize&), double wall, double cornerWidth) {
    BeamShape shape = baseRingBeam(effect, {least, least}, form, contains);
    shape.updateSpecialShaderParams = [=](platform::Effect& drawnBy, const ShapeSize& drawn) {
        const double second = cornerWidth > 0 ? cornerWidth / drawn.width : drawn.height < drawn.width ? 0 : 1;
        drawnBy.set("ring", {wall / drawn.width, second});
    };
    return shape;
}

}  // namespace

const BeamShape curvedAlternator = curved("curved_alternator", 120, peak, isOnPeak, 0, 0);
const BeamShape curvedBlock = curved("curved_block", 120, block, isOnBlock, ringStrokeWidth, 0);
const BeamShape curvedCorner = curved("curved_corner", 124, corner, isOnCorner, ringStrokeWidth, widthOfCorner);
const BeamShape elbowCorner = curved("elbow_corner", 170, elbow, isOnElbow, ringStrokeWidth, widthOfElbow);

}  // namespace app::parts::shapes
