#include "app/ui/scene_build/tools/trapezoid_tool.h"

#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/records/editor_settings.h"
#include "app/ui/scene_build/scripts/base.h"
#include "app/ui/scene_build/scripts/corner_shape.h"

namespace app {

using platform::Color;
using platform::Point;

namespace {

constexpr double margin = 32;  // from the part's corners to the handles
constexpr double leastSize = 20;

void setColor(platform::Rect* shape, const char* parameter, Color color) {
    shape->fill().effect()->set(parameter, {color.r, color.g, color.b, color.a});
}

}  // namespace

TrapezoidTool::TrapezoidTool(MachineManager& mgr) : FrameTool(mgr, "trapezoid_fill_stroke") {
    addCornerHandles();
    dragRange->fill().setEffect("trapezoid_fill_stroke");
    dragRange->setFillColor({});
    range->setFillColor({});
    setColor(dragRange, "fillColor", Color::fromHex(config::dragRangeColor));
    setColor(dragRange, "outlineColor", {1, 1, 1, 0});
    setColor(range, "fillColor", {1, 1, 1, 0});
    setFrameColor(Color::fromHex(config::toolRangeStrokeColor));
}

void TrapezoidTool::setFrameColor(Color color) { setColor(range, "outlineColor", color); }

// The part's own selected look would hide what becomes of its outline.
void TrapezoidTool::onGestureBegan() { target()->onDeselected(); }
void TrapezoidTool::onGestureEnded() { target()->onSelected(); }

Point TrapezoidTool::Sides::corner(Edges at, double margin) const {
    const double half = (at.x < 0 ? leftHalf : rightHalf) + margin;
    return {at.x < 0 ? left - margin : right + margin, middle + at.y * half};
}

void TrapezoidTool::layOut() {
    std::vector<Point> points = parts::cornersOf(target()).getPoints();
    for (Point& point : points) point = contentToLocal(point);
    sides = {points[0].x, points[1].x, (points[1].y + points[2].y) / 2, std::abs(points[3].y - points[0].y) / 2,
             std::abs(points[2].y - points[1].y) / 2};
    showSides();
}

void TrapezoidTool::showSides() {
    for (const auto& handle : rects) handle->setPosition(sides.corner(handle->edges, margin));
    double height = sides.height() + 2 * margin;
    updateDragRange({(sides.left + sides.right) / 2, sides.middle}, sides.right - sides.left + 2 * margin, height);
    for (platform::Rect* shape : {range.get(), dragRange.get()})
        shape->fill().effect()->set(
            "rabStroke", {2 * (sides.leftHalf + margin) / height, 2 * (sides.rightHalf + margin) / height, 3});
    placeArms(sides.left - margin, sides.right + margin, sides.middle);
}

TrapezoidTool::Sides TrapezoidTool::moved(Sides sides, Edges corner, Point way) {
    (corner.x < 0 ? sides.left : sides.right) += way.x;
    (corner.x < 0 ? sides.leftHalf : sides.rightHalf) += corner.y * way.y;
    return sides;
}

std::vector<Point> TrapezoidTool::pointsOf(const Sides& sides) const {
    std::vector<Point> points;
    for (const auto& handle : rects) points.push_back(localToContent(sides.corner(handle->edges)));
    return points;
}

bool TrapezoidTool::isRefused(const Sides& next) const {
    const ResizeAxis& axis = target()->resizeAxis;
    double zoom = mgr.getCurrentScale(), rounding = 1e-6;
    return (next.right - next.left) / zoom < std::max(axis.limitWidth, leastSize) - rounding ||
           2 * std::min(next.leftHalf, next.rightHalf) / zoom < std::max(axis.limitHeight, leastSize) - rounding ||
           parts::cornersOf(target()).checkEdit(pointsOf(next));
}

Point TrapezoidTool::checkMoveStatus(Grip& handle, Point way) {
    const ResizeAxis& axis = target()->resizeAxis;
    Point step = mgr.gridMgr->getGridWH(true, true);
    Point done{axis.x ? wholeSteps(way.x, step.x) : 0, axis.y ? wholeSteps(way.y, step.y) : 0};
    // What can't be done as a whole may still go along one axis.
    if (isRefused(moved(sides, handle.edges, done))) {
        if (isRefused(moved(sides, handle.edges, {done.x, 0}))) done.x = 0;
        if (isRefused(moved(sides, handle.edges, done))) done.y = 0;
    }
    if (done.x == 0 && done.y == 0) return {};

    sides = moved(sides, handle.edges, done);
    showSides();
    EditView to = editViewTo({(sides.left + sides.right) / 2, sides.middle}, sides.right - sides.left, sides.height());
    parts::cornersOf(target()).editCorners(to.sx, to.sy, to.dx, to.dy, pointsOf(sides));
    return done;
}

}  // namespace app
