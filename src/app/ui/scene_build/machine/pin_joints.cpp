#include "app/ui/scene_build/machine/pin_joints.h"

#include "app/ui/scene_build/scripts/base.h"

namespace app {

using parts::Base;

void PinJoints::addJoint(const Pin& pin) {
    joints[{pin.a->id, pin.b->id}].push_back({pin.a, pin.b, pin.anchor, pin.view});
}

void PinJoints::removeJoint(const Base* a, const Base* b) {
    auto found = joints.find({a->id, b->id});
    if (found == joints.end()) return;
    for (const Entry& each : found->second)
        if (each.view) each.view->setVisible(false);
    joints.erase(found);
}

void PinJoints::createJoints(IMachine& run) const {
    for (const auto& [parts, list] : joints) {
        for (const Entry& each : list) {
            if (!each.a || !each.b) continue;
            platform::DisplayObject *first = each.a->getPhysicObject(), *second = each.b->getPhysicObject();
            if (!first || !second) continue;
            const platform::Point at = first->position() + each.anchor;
            platform::Ref<platform::Joint> joint = platform::physics().pivot(first, second, at.x, at.y);
            if (!joint) continue;
            run.addJoint(joint, each.view.get());
            if (each.view) each.view->setVisible(false);
        }
    }
}

}  // namespace app
