#include "app/ui/scene_build/tools/spare/belt_tool.h"

#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/scripts/base.h"

namespace app {

using platform::Bounds;
using platform::Point;

namespace {

constexpr double offset = 32;     // from the part to the handles
constexpr double leastSeen = 32;  // of the part, on the screen

}  // namespace

BeltTool::BeltTool(MachineManager& mgr) : FrameTool(mgr, "rectangle_stroke", {5, false}) {
    addCornerHandles();
    rotateGroup->child(1)->setVisible(false);  // one arm is enough
}

void BeltTool::layOut() {
    const Point half = halfSizeOfTarget() + Point{offset, offset};
    box = {-half.x, -half.y, half.x, half.y, false};
    frameBox(box);
}

Point BeltTool::checkMoveStatus(Grip& handle, Point way) {
    const Point cell = mgr.gridMgr->getGridWH(false, false);
    Point done{wholeSteps(way.x, cell.x), wholeSteps(way.y, cell.y)};
    const bool isLeft = handle.edges.x < 0, isTop = handle.edges.y < 0;
    if (box.width() - 2 * offset + (isLeft ? -done.x : done.x) < leastSeen) done.x = 0;
    if (box.height() - 2 * offset + (isTop ? -done.y : done.y) < leastSeen) done.y = 0;
    if (done == Point{}) return done;
    (isLeft ? box.xMin : box.xMax) += done.x;
    (isTop ? box.yMin : box.yMax) += done.y;
    frameBox(box);
    updateTarget();
    return done;
}

void BeltTool::updateTarget() {
    const platform::Matrix before = target()->localMatrix();
    const EditView to = editViewTo(box.centre(), box.width() - 2 * offset, box.height() - 2 * offset);
    target()->updateEditView(to.sx, to.sy, to.dx, to.dy);
    target()->updatePinsOnScaled(before);
}

}  // namespace app
