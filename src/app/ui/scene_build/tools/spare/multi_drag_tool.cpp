#include "app/ui/scene_build/tools/spare/multi_drag_tool.h"

#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/records/editor_settings.h"
#include "app/ui/scene_build/scripts/base.h"
#include "app/ui/scene_build/tools/tool_shapes.h"

namespace app {

using platform::Point;
using platform::TouchPhase;

// ---- The parts ----

TargetsAgent::TargetsAgent(const std::vector<parts::Base*>& list) : targets(list.begin(), list.end()) {}
TargetsAgent::~TargetsAgent() = default;

void TargetsAgent::onSelected() {
    for (const auto& part : targets) part->onSelected();
}

void TargetsAgent::onDeselected() {
    for (const auto& part : targets) part->onDeselected();
}

Point TargetsAgent::getParentWH() const {
    platform::Bounds box;
    for (const auto& part : targets) {
        const Point half = part->getParentWH() * 0.5;
        box.add(part->position() - half);
        box.add(part->position() + half);
    }
    return {box.width(), box.height()};
}

void TargetsAgent::move(Point way) {
    for (const auto& part : targets) part->translate(way.x, way.y);
    translate(way.x, way.y);
}

// ---- The tool ----

MultiDragTool::MultiDragTool(MachineManager& mgr) : DragTool(mgr) {
    range = tool_shapes::add(this, "rectangle_stroke", config::toolRangeStrokeColor, {}, 32, 32);
    range->fill().effect()->set("strokeWidth", 3);
    dragRange->setVisible(true);
}

void MultiDragTool::setTarget(parts::Base* part) { setTarget({{part}, part->contentBounds()}); }

void MultiDragTool::setTarget(const Selection& selection) {
    constexpr double margin = 64;
    if (selection.list.empty()) return;
    if (agent) agent->removeSelf();
    agent = mgr.group()->add<TargetsAgent>(selection.list);
    const Point middle = selection.box.centre();
    agent->setPosition(mgr.group()->contentToLocal(middle));
    for (platform::Rect* each : {range.get(), dragRange.get()})
        tool_shapes::resize(each, {}, selection.box.width() + margin, selection.box.height() + margin);
    setPosition(parent()->contentToLocal(middle));
}

void MultiDragTool::show() {
    setVisible(true);
    if (agent) agent->onSelected();
}

void MultiDragTool::hide() {
    setVisible(false);
    finger = platform::noTouch;
    if (!agent) return;
    mgr.setPlayerGroupAlpha(1);
    agent->onDeselected();
    agent->removeSelf();
    agent = nullptr;
}

// They snap with the lower right corner of the box around them.
Point MultiDragTool::onGridMove(Point way) {
    if (!agent) return {};
    const platform::Group& parent = *agent->parent();
    const Point corner = agent->position() + agent->getParentWH() * 0.5;
    const Point seen = parent.localToContent(corner) + way;
    const Point step = parent.contentToLocal(mgr.gridMgr->getGridPositionRB(seen.x, seen.y, true, true)) - corner;
    agent->move(step);
    setPosition(this->parent()->contentToLocal(agent->localToContent({})));
    return parent.localToContent(step) - parent.localToContent({});
}

bool MultiDragTool::drag(platform::TouchEvent& event) {
    const Point at{event.x, event.y};
    if (event.phase == TouchPhase::began && finger == platform::noTouch) {
        platform::touches().setFocus(dragRange, event.id);
        finger = event.id;
        start = reference = at;
        startTime = event.time;
        hasMoved = false;
    } else if (event.id == finger && event.phase == TouchPhase::moved) {
        const bool isQuick = event.time - startTime <= settleTime;
        if (isQuick && !isJump(at - start)) return reference = at, true;
        if (!std::exchange(hasMoved, true) && isQuick) reference = start;
        reference = reference + onGridMove(at - reference);
    } else if (event.id == finger) {
        platform::touches().setFocus(nullptr, event.id);
        finger = platform::noTouch;
        show();
    }
    return true;
}

}  // namespace app
