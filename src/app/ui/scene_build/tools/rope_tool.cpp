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

constexpr double leastSide = 128, areaMargin = 50;  // of the area that moves the whole part

}  // namespace

RopeTool::RopeTool(MachineManager& mgr) : FrameTool(mgr) {
    isGridMode = false;
    range->setVisible(false);
    platform::Effect* area = dragRange->fill().setEffect("rect_fill_stroke");
    dragRange->setFillColor({});
    const Color fill = Color::fromHex(config::dragRangeColor), line = Color::fromHex(config::toolRangeStrokeColor);
    area->set("fillColor", {fill.r, fill.g, fill.b, fill.a});
    area->set("outlineColor", {line.r, line.g, line.b, line.a});
    area->set("outlineWidth", {3, 32});  // and the radius of the corners
}

void RopeTool::addArm() {
    const double side = rects.empty() ? -1 : 1;
    Grip* handle = addHandle();
    tool_shapes::add(handle, "rectangle_fill", config::toolRangeStrokeColor, {70 * side, 0}, 104, 7);
    tool_shapes::addHandle(handle, {131 * side, 0});
    tool_shapes::addTouchArea(handle, {117 * side, 0}, 150, 128);
}

parts::Connector& RopeTool::rope() const { return *target()->asConnector(); }

std::vector<FrameTool::Grip*> RopeTool::handles() const {
    const std::size_t count = target() ? std::min(rects.size(), rope().ends().size()) : 0;
    return {rects.begin(), rects.begin() + static_cast<std::ptrdiff_t>(count)};
}

void RopeTool::showResizeGroup(bool value) {
    FrameTool::showResizeGroup(false);
    for (Grip* handle : handles()) handle->setVisible(value && !isCourseMode);
}

// The area stays, so that one sees what the part takes up.
void RopeTool::onGestureBegan() {
    dragRange->setVisible(true);
    showResizeGroup(true);
}

// ---- Layout ----

void RopeTool::layOut() {
    setRotation(0);
    const auto& ends = rope().ends();
    while (rects.size() < ends.size()) addArm();
    for (std::size_t i = 0; i < ends.size(); ++i)
        rects[i]->setPosition(contentToLocal(ends[i].point->localToContent({0, 0})));
    showResizeGroup(true);
    findNeighbours();
    turnArms();
    showDragRange();
}

// A bent rope counts as a ring: from its first end to the second, and back over the waypoints.
void RopeTool::findNeighbours() {
    const std::vector<Grip*> all = handles();
    const auto& ends = rope().ends();
    isBent = std::any_of(ends.begin(), ends.end(), [](const auto& end) { return !end.head; });
    for (Grip* handle : all) handle->neighbours.clear();
    auto join = [](Grip* a, Grip* b) {
        a->neighbours.push_back(b);
        b->neighbours.push_back(a);
    };
    join(all[0], all[1]);
    for (std::size_t i = 2; i < all.size(); ++i) join(isBent && i > 2 ? all[i - 1] : all[0], all[i]);
    if (isBent) join(all.back(), all[1]);
}

void RopeTool::turnArms() {
    for (Grip* handle : handles()) {
        Point towards;
        for (const Grip* other : handle->neighbours)
            towards = towards + lib::pairkit::normalize(other->position() - handle->position());
        handle->setRotation(lib::pairkit::angle(towards) + (handle == rects[0] ? 0 : 180));
    }
}

void RopeTool::showDragRange() {
    std::vector<Point> at;
    for (const Grip* handle : handles()) at.push_back(handle->position());
    const platform::Bounds box = lib::math::boundingBox(at);
    const bool isLine = at.size() == 2;
    tool_shapes::resize(dragRange, box.centre(), isLine ? dist(at[0], at[1]) + areaMargin : std::max(box.width(), leastSide),
                        isLine ? leastSide : std::max(box.height(), leastSide));
    dragRange->setRotation(isLine ? lib::pairkit::angle(at[1] - at[0]) : 0);
}

// ---- Pulling a handle ----

Point RopeTool::checkMoveStatus(Grip& handle, Point way) {
    handle.setPosition(handle.position() + way);
    keepApart(handle);
    turnArms();
    std::vector<Point> places;
    for (const Grip* each : handles()) places.push_back(rope().parent()->contentToLocal(each->localToContent({0, 0})));
    rope().placeEnds(places);
    showDragRange();
    return way;
}

// The points of a bent rope keep away from each other, those of wires only from what they lead to.
void RopeTool::keepApart(Grip& handle) {
    const double least = rope().initLength;
    const Point start = handle.position();
    Point at = start;
    for (const Grip* other : isBent ? handles() : handle.neighbours) {
        if (other == &handle) continue;
        const Point fixed = other->position();
        const double distance = dist(start, fixed);
        if (distance < least)
            at = distance > 0 ? fixed + lib::pairkit::mul(least / distance, at - fixed) : fixed + Point{least, 0};
    }
    handle.setPosition(at);
}

}  // namespace app
