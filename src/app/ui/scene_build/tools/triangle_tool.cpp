#include "app/ui/scene_build/tools/triangle_tool.h"

#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/records/editor_settings.h"
#include "app/ui/scene_build/scripts/corner_shape.h"
#include "app/ui/scene_build/scripts/shapes/beam.h"
#include "app/ui/scene_build/tools/tool_shapes.h"
#include "lib/polygon/pairkit.h"

namespace app {

using platform::Bounds;
using platform::Point;

namespace {

constexpr double leastBox = 20;  // of the box around the corners, on the screen

Bounds boxAround(const std::vector<Point>& points) {
    Bounds box;
    for (Point point : points) box.add(point);
    return box;
}

}  // namespace

TriangleTool::TriangleTool(MachineManager& mgr) : FrameTool(mgr, "rectangle_stroke", {.step = 5, .showsHint = false}) {
    isGridMode = false;
    for (int i = 0; i < 3; ++i) {
        Grip* handle = addHandle();
        tool_shapes::add(handle, "rectangle_fill", config::toolRangeStrokeColor, {20, 0}, 54, 7);
        tool_shapes::addHandle(handle, {55, 0});
        tool_shapes::addTouchArea(handle, {64, 0});
    }
}

std::vector<Point> TriangleTool::corners() const {
    std::vector<Point> points;
    for (const auto& handle : rects) points.push_back(localToContent(handle->position()));
    return points;
}

void TriangleTool::layOut() {
    std::vector<Point> points = parts::cornersOf(target()).getPoints();
    for (int i = 0; i < 3; ++i) rects[i]->setPosition(contentToLocal(points[i]));
    pointOutwards();
    Point half = halfSizeOfTarget();
    updateDragRange({}, 2 * half.x, 2 * half.y);
    placeArms(-half.x, half.x, 0);
}

// Along the middle of the corner's angle.
void TriangleTool::pointOutwards() {
    for (int i = 0; i < 3; ++i) {
        Point own = rects[i]->position();
        Point out = lib::pairkit::normalize(own - rects[(i + 1) % 3]->position()) +
                    lib::pairkit::normalize(own - rects[(i + 2) % 3]->position());
        rects[i]->setRotation(lib::pairkit::angle(out));
    }
}

bool TriangleTool::isLegal(double size) const {
    return size >= leastBox && size <= parts::largestSize * mgr.getCurrentScale();
}

Point TriangleTool::checkMoveStatus(Grip& handle, Point way) {
    Point done{wholeSteps(way.x, 1), wholeSteps(way.y, 1)};
    Point before = handle.position();
    handle.setPosition(before + done);
    Bounds box = boxAround(corners());
    if (!isLegal(box.width())) done.x = 0;
    if (!isLegal(box.height())) done.y = 0;
    handle.setPosition(before + done);
    // While the triangle is turned, a way along one of its axes changes both sides of the box.
    box = boxAround(corners());
    if (rotation() != 0 && !(isLegal(box.width()) && isLegal(box.height()))) {
        handle.setPosition(before);
        return {};
    }
    if (done.x != 0 || done.y != 0) updateTarget();
    return done;
}

void TriangleTool::updateTarget() {
    std::vector<Point> points = corners();
    // From now on the corners alone say how the triangle lies.
    if (rotation() != 0) {
        setRotation(0);
        target()->setRotation(0);
        for (int i = 0; i < 3; ++i) rects[i]->setPosition(contentToLocal(points[i]));
    }
    pointOutwards();
    Bounds box = boxAround(points);
    Point middle = contentToLocal(box.centre());
    updateDragRange(middle, box.width(), box.height());
    EditView to = editViewTo(middle, box.width(), box.height());
    parts::cornersOf(target()).editCorners(to.sx, to.sy, to.dx, to.dy, points);
}

}  // namespace app
