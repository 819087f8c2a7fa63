#include "lib/ui/component/endless_moving.h"

#include <stdexcept>

#include "lib/graphics/display_ext.h"
#include "lib/screen.h"

namespace lib {

using platform::FrameEvent;

EndlessMoving::EndlessMoving(DisplayObject* target, Params params) : Component(target), params(std::move(params)) {
    auto* row = dynamic_cast<Group*>(target);
    if (!row) throw std::logic_error("EndlessMoving component must be add to a displayGroupObject");
    for (const auto& child : groupToArray(row))
        if (auto* group = dynamic_cast<Group*>(child.get())) resetGroupCenter(group);
    if (this->params.overlap) gap = -*this->params.overlap;
    else if (row->numChildren() > 1) gap = row->child(1)->contentBounds().xMin - row->child(0)->contentBounds().xMax;
}

void EndlessMoving::enable() {
    platform::programEvents().listen<FrameEvent>(
        this, [self = platform::Ref(this)](FrameEvent& event) { self->enterFrame(event); });
}

void EndlessMoving::disable() { platform::programEvents().unlisten<FrameEvent>(this); }

void EndlessMoving::enterFrame(const FrameEvent& event) {
    auto* row = dynamic_cast<Group*>(target());
    if (!row || !row->parent()) return disable();
    wrap(row);
    if (double step = std::abs(params.speed) * params.direction) {
        Group* parent = row->parent();
        row->translate((parent->contentToLocal({step, 0}) - parent->contentToLocal({})).x, 0);
    }
    if (params.onUpdate) params.onUpdate(event);
}

void EndlessMoving::wrap(Group* row) const {
    auto moveLeftEdge = [row](DisplayObject* tile, double to) {
        double from = tile->contentBounds().xMin;
        tile->translate((row->contentToLocal({to, 0}) - row->contentToLocal({from, 0})).x, 0);
    };
    for (int i = 0; i < row->numChildren(); ++i) {
        DisplayObject* tile = row->child(i);
        platform::Bounds box = tile->contentBounds();
        if (box.xMax + (params.overlap ? 0 : gap) < screen::L) moveLeftEdge(tile, row->contentBounds().xMax + gap);
        else if (box.xMin > screen::R) moveLeftEdge(tile, row->contentBounds().xMin - gap - box.width());
    }
}

}  // namespace lib
