#include "app/ui/scene_build/tools/rope_tool.h"

#include "app/ui/scene_build/records/editor_settings.h"
#include "app/ui/scene_build/scripts/connector.h"
#include "app/ui/scene_build/tools/tool_shapes.h"
#include "lib/math/mathlib.h"

namespace app {

using lib::pairkit::dist;
using platform::Color;
using platform::Point;

namespace {

constexpr int mostHandles = 4;
constexpr double leastSide = 128, areaMargin = 50;  // of the area that moves the whole part

// The points that each one leads to, by the number of points: A, B, C, D. Its arm points away from them.
const std::vector<int> neighbours[][mostHandles] = {
    {{1}, {0}}, {{1, 2}, {0}, {0}}, {{1, 2}, {0, 3}, {0, 3}, {1, 2}}};

}  // namespace

RopeTool::RopeTool(MachineManager& mgr) : FrameTool(mgr) {
    isGridMode = false;
    for (int i = 0; i < mostHandles; ++i) {
        const double side = i == 0 ? -1 : 1;
        Grip* handle = addHandle();
        tool_shapes::add(handle, "rectangle_fill", config::toolRangeStrokeColor, {70 * side, 0}, 104, 7);
        tool_shapes::addHandle(handle, {131 * side, 0});
        tool_shapes::addTouchArea(handle, {117 * side, 0}, 150, 128);
    }
    range->setVisible(false);
    platform::Effect* area = dragRange->fill().setEffect("rect_fill_stroke");
    dragRange->setFillColor({});
    const Color fill = Color::fromHex(config::dragRangeColor), line = Color::fromHex(config::toolRangeStrokeColor);
    area->set("fillColor", {fill.r, fill.g, fill.b, fill.a});
    area->set("outlineColor", {line.r, line.g, line.b, line.a});
    area->set("outlineWidth", {3, 32});  // and the radius of the corners
}

parts::Connector& RopeTool::rope() const { return *target()->asConnector(); }
int RopeTool::numHandles() const { return static_cast<int>(rope().ends().size()); }

void RopeTool::showResizeGroup(bool value) {
    for (int i = 0; i < mostHandles; ++i) rects[i]->setVisible(value && !isCourseMode && target() && i < numHandles());
}

// The area stays, so that one sees what the part takes up.
void RopeTool::onGestureBegan() {
    dragRange->setVisible(true);
    showResizeGroup(true);
}

// ---- Layout ----

void RopeTool::layOut() {
    setRotation(0);
    for (int i = 0; i < numHandles(); ++i)
        rects[i]->setPosition(contentToLocal(rope().ends()[i].point->localToContent({0, 0})));
    turnArms();
    showDragRange();
}

void RopeTool::turnArms() {
    for (int i = 0; i < numHandles(); ++i) {
        Point towards;
        for (int other : neighbours[numHandles() - 2][i])
            towards = towards + lib::pairkit::normalize(rects[other]->position() - rects[i]->position());
        rects[i]->setRotation(lib::pairkit::angle(towards) + (i == 0 ? 0 : 180));
    }
}

void RopeTool::showDragRange() {
    std::vector<Point> at;
    for (int i = 0; i < numHandles(); ++i) at.push_back(rects[i]->position());
    const platform::Bounds box = lib::math::boundingBox(at);
    const bool isLine = at.size() == 2;
    tool_shapes::resize(dragRange, box.centre(), isLine ? dist(at[0], at[1]) + areaMargin : std::max(box.width(), leastSide),
                        isLine ? leastSide : std::max(box.height(), leastSide));
    dragRange->setRotation(isLine ? lib::pairkit::angle(at[1] - at[0]) : 0);
}

// ---- Pulling a handle ----

Point RopeTool::checkMoveStatus(int handle, Point way) {
    rects[handle]->setPosition(rects[handle]->position() + way);
    keepApart(handle);
    turnArms();
    std::vector<Point> places;
    for (int i = 0; i < numHandles(); ++i)
        places.push_back(rope().parent()->contentToLocal(rects[i]->localToContent({0, 0})));
    rope().placeEnds(places);
    showDragRange();
    return way;
}

// From the nearer ones of two or three points, from all others of four.
void RopeTool::keepApart(int handle) {
    const double least = rope().initLength;
    const Point start = rects[handle]->position();
    Point at = start;
    for (int other = 0; other < numHandles(); ++other) {
        const std::vector<int>& near = neighbours[numHandles() - 2][handle];
        const bool counts = numHandles() == mostHandles || std::find(near.begin(), near.end(), other) != near.end();
        if (other == handle || !counts) continue;
        const Point fixed = rects[other]->position();
        const double distance = dist(start, fixed);
        if (distance < least)
            at = distance > 0 ? fixed + lib::pairkit::mul(least / distance, at - fixed) : fixed + Point{least, 0};
    }
    rects[handle]->setPosition(at);
}

}  // namespace app
