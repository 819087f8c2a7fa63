#include "app/ui/scene_build/scripts/shapes/base_ring_beam.h"
#include "app/ui/scene_build/scripts/shapes/shapes.h"

namespace app::parts::shapes {

using namespace geometry;

namespace {

constexpr double wallOfFunnel = 32;

// Shorter pieces where the inner wall is tight.
int piecesOf(double sweepDegrees, double outer, double innerDiameter) {
    const double step = wholeDegrees(innerDiameter < 128 ? 16 : 32, outer);
    return std::max(1, static_cast<int>(std::floor(sweepDegrees / step + 0.5)));
}

// A bent channel around a point. Its walls stand as far within it as those of straight pipes, and end in line with
// them.
Form bend(Point middle, double outer, double from, double to) {
    const double inner = std::max(outer - channel, 0.0);
    const int pieces = piecesOf((to - from) * 180 / M_PI, outer - fixtureOffset, 2 * inner);
    const Points outerWall = arc(middle, outer - fixtureOffset, from, to, pieces);
    const Points innerWall = arc(middle, inner > 0 ? inner + fixtureOffset : 0, from, to, pieces);
    Form form{genFixturePolygons(outerWall, innerWall), {}, {outerWall}};
    if (inner > 0) form.walls.push_back(innerWall);
    return form;
}

Point upperRight(const ShapeSize& size) { return {size.width / 2, -size.height / 2}; }

// Two walls like a bowl that marbles leave through a gap in its ground. A line runs all around each wall.
Form funnel(const ShapeSize& size) {
    const double outer = size.width / 2 - fixtureOffset, inner = std::max(outer - wallOfFunnel + fixtureOffset, 1.0);
    const double gap = channel / 2 - fixtureOffset;
    auto endAt = [gap](double radius) { return M_PI / 2 - std::asin(std::min(gap / radius, 1.0)); };
    const int pieces = piecesOf(endAt(outer) * 180 / M_PI, outer, 2 * inner);
    const Points outerLine = arc(middleOfTop(size), outer, 0, endAt(outer), pieces);
    const Points innerLine = arc(middleOfTop(size), inner, 0, endAt(inner), pieces);
    Points around = outerLine;
    around.insert(around.end(), innerLine.rbegin(), innerLine.rend());
    around.push_back(outerLine.front());

    Form form{genFixturePolygons(outerLine, innerLine), {}, {around, mirrored(around, -1, 1)}};
    for (std::size_t i = 0, count = form.solids.size(); i < count; ++i)
        form.solids.push_back(mirrored(form.solids[i], -1, 1));
    return form;
}

// Drawn at its own size, so that it ends where the next pipe begins.
BeamShape basePipeBeam(const char* effect, Form (*form)(const ShapeSize&), bool (*contains)(Point, const ShapeSize&)) {
    BeamShape shape = baseRingBeam(effect, {90, 0}, form, contains);
    shape.marginX = shape.marginY = 0;
    shape.resizing = Resizing::even;
    shape.isStatic = true;
    shape.updateSpecialShaderParams = [](platform::Effect& drawn, const ShapeSize& size) {
        drawn.set("ring", {channel / size.width, 1});
    };
    return shape;
}

Form half(const ShapeSize& size) { return bend(middleOfTop(size), size.width / 2, 0, M_PI); }
bool isOnHalf(Point p, const ShapeSize& size) {
    return isInRing(p, middleOfTop(size), size.width / 2 - channel, size.width / 2);
}

Form quarter(const ShapeSize& size) { return bend(upperRight(size), size.width, M_PI / 2, M_PI); }
bool isOnQuarter(Point p, const ShapeSize& size) {
    return isInRing(p, upperRight(size), size.width - channel, size.width);
}

BeamShape quarterPipe() {
    BeamShape shape = basePipeBeam("quarter_circle_pipe", quarter, isOnQuarter);
    shape.canBePinned = false;
    return shape;
}

bool isOnFunnel(Point p, const ShapeSize& size) {
    return isInRing(p, middleOfTop(size), size.width / 2 - wallOfFunnel, size.width / 2);
}

BeamShape funnelShape() {
    BeamShape shape = basePipeBeam("funnel_pipe", funnel, isOnFunnel);
    shape.updateSpecialShaderParams = [](platform::Effect& drawn, const ShapeSize& size) {
        drawn.set("ring", {wallOfFunnel / size.width, channel / size.width});
    };
    return shape;
}

}  // namespace

const BeamShape halfCirclePipe = basePipeBeam("half_circle_pipe", half, isOnHalf);
const BeamShape quarterCirclePipe = quarterPipe();
const BeamShape funnelPipe = funnelShape();

}  // namespace app::parts::shapes
