#include "app/ui/scene_build/tools/resize_rotate_tool.h"

#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/scripts/base.h"
#include "app/ui/scene_build/tools/tool_shapes.h"
#include "lib/collections/helper.h"

namespace app {

using platform::Bounds;
using platform::Point;

namespace {

constexpr double frameMargin = 64;  // from the part to the handles

// Which edges of the box a handle stands on: -1 left or top, 1 right or bottom, 0 between them.
struct Edges {
    int x, y;
};
constexpr Edges edgesOf[]{{-1, -1}, {1, -1}, {1, 1}, {-1, 1}, {-1, 0}, {1, 0}};

void moveEdge(double& low, double& high, int edge, double way) {
    if (edge < 0) low += way;
    if (edge > 0) high += way;
}

bool isLegal(double size, double least, double most) {
    constexpr double rounding = 1e-6;
    return least - rounding <= size && size <= most + rounding;
}

}  // namespace

ResizeRotateTool::ResizeRotateTool(MachineManager& mgr) : FrameTool(mgr) {
    addCornerHandles();
    for (int side : {-1, 1}) {
        Grip* handle = addHandle();
        tool_shapes::addHandle(handle);
        tool_shapes::addTouchArea(handle, {40.0 * side, 0});
    }
}

void ResizeRotateTool::chooseMode() {
    const parts::Base& part = *target();
    isGridMode = part.getToolModeInfo().isGridMode || part.traits().isOnGrid;
    if (part.isCircle) {
        mode = Mode::circle;
    } else if (part.isPolygon || part.traits().isSkin || part.traits().isDeco) {
        mode = Mode::polygon;
    } else {
        mode = Mode::rect;
        isGridMode = !part.asConnector();
    }
}

void ResizeRotateTool::layOut() {
    chooseMode();
    showResizeGroup(true);
    showRotateGroup(true);
    Point half = halfSizeOfTarget() + Point{frameMargin, frameMargin};
    box = {-half.x, -half.y, half.x, half.y, false};
    showBox();
}

void ResizeRotateTool::showBox() {
    for (std::size_t i = 0; i < rects.size(); ++i) {
        double x = edgesOf[i].x < 0 ? box.xMin : box.xMax;
        double y = edgesOf[i].y < 0 ? box.yMin : edgesOf[i].y > 0 ? box.yMax : box.centre().y;
        rects[i]->setPosition(x, y);
    }
    updateDragRange(box.centre(), box.width(), box.height());
    placeArms(box.xMin, box.xMax, box.centre().y);
}

void ResizeRotateTool::showResizeGroup(bool value) {
    if (!target() || !value) return FrameTool::showResizeGroup(false);
    const ResizeAxis& axis = target()->resizeAxis;
    bool hasCorners = mode == Mode::rect ? axis.x && axis.y : axis.x || axis.y;
    bool hasSides = mode == Mode::rect && axis.x != axis.y;
    for (std::size_t i = 0; i < rects.size(); ++i) rects[i]->setVisible(i < 4 ? hasCorners : hasSides);
}

void ResizeRotateTool::showRotateGroup(bool value) {
    const bool canTurn = mode == Mode::rect || (mode == Mode::polygon && !isCourseMode);
    FrameTool::showRotateGroup(value && canTurn);
}

// ---- Resizing ----

Point ResizeRotateTool::checkMoveStatus(int handle, Point way) {
    Point done = mode == Mode::rect ? stretch(handle, way) : grow(handle, way);
    if (done.x != 0 || done.y != 0) updateTarget();
    return done;
}

Point ResizeRotateTool::stretch(int handle, Point way) {
    const ResizeAxis& axis = target()->resizeAxis;
    Point step = target()->traits().hasFineSteps ? Point{1, 1} : mgr.gridMgr->getGridWH(true, true);
    double zoom = mgr.getCurrentScale();
    Edges edges = edgesOf[handle];
    Point done{axis.x && edges.x != 0 ? wholeSteps(way.x, step.x) : 0,
               axis.y && edges.y != 0 ? wholeSteps(way.y, step.y) : 0};

    Bounds next = box;
    moveEdge(next.xMin, next.xMax, edges.x, done.x);
    moveEdge(next.yMin, next.yMax, edges.y, done.y);
    if (!isLegal((next.width() - 2 * frameMargin) / zoom, axis.limitWidth, axis.limitMaxWidth)) {
        next.xMin = box.xMin;
        next.xMax = box.xMax;
        done.x = 0;
    }
    if (!isLegal((next.height() - 2 * frameMargin) / zoom, axis.limitHeight, axis.limitMaxHeight)) {
        next.yMin = box.yMin;
        next.yMax = box.yMax;
        done.y = 0;
    }
    box = next;
    return done;
}

// A rest that is shorter than a step is dropped: the opposite corner moves too, and the finger would run ahead.
Point ResizeRotateTool::grow(int handle, Point way) {
    const ResizeAxis& axis = target()->resizeAxis;
    Point step = mgr.gridMgr->getHalfGridWH(true, true);
    double length = std::abs(way.x) < std::abs(way.y) ? wholeSteps(std::abs(way.y), step.y)
                                                      : wholeSteps(std::abs(way.x), step.x);
    Edges edges = edgesOf[handle];
    double width = box.width() - 2 * frameMargin, height = box.height() - 2 * frameMargin;
    if (length == 0 || width <= 0) return {};
    if (edges.x * box.width() * way.x + edges.y * box.height() * way.y < 0) length = -length;  // inwards
    double rise = length * height / width;
    if (!isLegal((width + 2 * length) / mgr.getCurrentScale(), axis.limitWidth, axis.limitMaxWidth)) return {};
    box = {box.xMin - length, box.yMin - rise, box.xMax + length, box.yMax + rise, false};
    return way;
}

void ResizeRotateTool::updateTarget() {
    showBox();
    EditView to = editViewTo(box.centre(), box.width() - 2 * frameMargin, box.height() - 2 * frameMargin);
    target()->updateEditView(to.sx, to.sy, to.dx, to.dy);
}

}  // namespace app
