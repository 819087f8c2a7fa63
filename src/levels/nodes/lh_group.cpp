/*
 * Puts nodes on display and remembers the level nodes among them. The holder of a node names the
 * group it was last added to, so an older group stops listing it without being told.
 */
#include "levels/nodes/lh_group.h"

namespace levels {

using platform::DisplayObject;

void LHGroup::addChild(DisplayObject* node, int) {
    insert(node);
    auto* known = dynamic_cast<LHNode*>(node);
    if (!known) return;
    // A node added again moves to the end of the list instead of being listed twice.
    if (known->holder == this) std::erase_if(added, [node](const auto& each) { return each.get() == node; });
    added.push_back(node);
    known->holder = this;
    known->lhParentLoader = lhParentLoader;
}

std::vector<DisplayObject*> LHGroup::nodes() const {
    std::vector<DisplayObject*> present;
    // The cast to a reference cannot fail, as addChild lists only level nodes.
    for (const platform::Weak<DisplayObject>& each : added)
        if (each && !each->isRemoved() && dynamic_cast<LHNode&>(*each.get()).holder == this)
            present.push_back(each.get());
    return present;
}

}  // namespace levels
