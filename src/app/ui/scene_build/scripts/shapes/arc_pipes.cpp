#include "app/ui/scene_build/scripts/shapes/geometry.h"
#include "app/ui/scene_build/scripts/shapes/shapes.h"

namespace app::parts::shapes {

using namespace geometry;

namespace {

constexpr double channel = 64, wallOfFunnel = 32;

// Shorter pieces where the inner wall is tight.
int piecesOf(double sweepDegrees, double outer, double innerDiameter) {
    const double step = wholeDegrees(innerDiameter < 128 ? 16 : 32, outer);
    return std::max(1, static_cast<int>(std::floor(sweepDegrees / step + 0.5)));
}

bool isInBand(Point p, Point middle, double inner, double outer) {
    return isBetween(std::hypot(p.x - middle.x, p.y - middle.y), inner, outer);
}

// A bent channel around a point. Its walls stand as far within it as those of straight pipes, and end in line with them.
Form bend(Point middle, double outer, double from, double to) {
    const double inner = std::max(outer - channel, 0.0);
    const int pieces = piecesOf((to - from) * 180 / M_PI, outer - fixtureOffset, 2 * inner);
    const Points outerWall = arc(middle, outer - fixtureOffset, from, to, pieces);
    const Points innerWall = arc(middle, inner > 0 ? inner + fixtureOffset : 0, from, to, pieces);
    Form form{band(outerWall, innerWall), {}, {outerWall}};
    if (inner > 0) form.walls.push_back(innerWall);
    return form;
}

Point middleOfTop(const ShapeSize& size) { return {0, -size.height / 2}; }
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

    Form form{band(outerLine, innerLine), {}, {around, mirrored(around, -1, 1)}};
    for (std::size_t i = 0, count = form.solids.size(); i < count; ++i)
        form.solids.push_back(mirrored(form.solids[i], -1, 1));
    return form;
}

BeamShape arcPipe(const char* effect, std::function<Form(const ShapeSize&)> form) {
    return {.effect = effect,
            .marginX = 0,
            .marginY = 0,
            .isPolygon = true,
            .isStatic = true,
            .hasCentre = false,
            .least = {90, 0},
            .form = std::move(form),
            .setParameters = [](platform::Effect& drawn, const ShapeSize& size) {
                drawn.set("ring", {channel / size.width, 1});
            }};
}

BeamShape halfPipe() {
    BeamShape shape = arcPipe("half_circle_pipe", [](const ShapeSize& size) {
        return bend(middleOfTop(size), size.width / 2, 0, M_PI);
    });
    shape.contains = [](Point p, const ShapeSize& size) {
        return isInBand(p, middleOfTop(size), size.width / 2 - channel, size.width / 2);
    };
    return shape;
}

BeamShape quarterPipe() {
    BeamShape shape = arcPipe("quarter_circle_pipe", [](const ShapeSize& size) {
        return bend(upperRight(size), size.width, M_PI / 2, M_PI);
    });
    shape.canBePinned = false;
    shape.contains = [](Point p, const ShapeSize& size) {
        return isInBand(p, upperRight(size), size.width - channel, size.width);
    };
    return shape;
}

BeamShape funnelShape() {
    BeamShape shape = arcPipe("funnel_pipe", funnel);
    shape.contains = [](Point p, const ShapeSize& size) {
        return isInBand(p, middleOfTop(size), size.width / 2 - wallOfFunnel, size.width / 2);
    };
    shape.setParameters = [](platform::Effect& drawn, const ShapeSize& size) {
        drawn.set("ring", {wallOfFunnel / size.width, channel / size.width});
    };
    return shape;
}

}  // namespace

const BeamShape halfCirclePipe = halfPipe();
const BeamShape quarterCirclePipe = quarterPipe();
const BeamShape funnelPipe = funnelShape();

}  // namespace app::parts::shapes
