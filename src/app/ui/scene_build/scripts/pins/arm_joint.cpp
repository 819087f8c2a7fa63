#include "app/ui/scene_build/scripts/pins/arm_joint.h"

namespace app::parts {

void ArmJoint::onBeforeCreateJoint(IMachine& machine) {
    physicHits = findHits(pointOf(body));
    machine.addArmJointInfo(physicHits);
}

void ArmJoint::create(IMachine& machine) {
    Base::create(machine);
    joinHits(machine, physicHits, pointOf(body));
}

platform::Ref<platform::Joint> ArmJoint::createJoint(platform::DisplayObject* a, platform::DisplayObject* b,
                                                     platform::Point at) {
    changeTargetBodyType(a);
    changeTargetBodyType(b);
    return platform::physics().weld(a, b, at.x, at.y);
}

// A faint shadow, whatever the theme.
void ArmJoint::changeTheme(const Theme& theme) { dot.paint({0, 0, 0, 0.2f}, platform::Color{0, 0, 0, 1}); }

void ArmJoint::stop(bool noDetector) {
    LooseJoint::stop(noDetector);
    physicHits.clear();
}

}  // namespace app::parts
