#include "levels/nodes/lh_group.h"

namespace levels {

using platform::DisplayObject;

void LHGroup::addChild(DisplayObject* node, int) {
    insert(node);
    added.push_back(node);
    if (auto* known = dynamic_cast<LHNode*>(node)) known->lhParentLoader = lhParentLoader;
}

std::vector<DisplayObject*> LHGroup::nodes() const {
    std::vector<DisplayObject*> present;
    for (const platform::Weak<DisplayObject>& each : added)
        if (each && !each->isRemoved()) present.push_back(each.get());
    return present;
}

}  // namespace levels
