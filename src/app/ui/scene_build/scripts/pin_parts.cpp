#include "app/ui/scene_build/scripts/arm_joint.h"
#include "app/ui/scene_build/scripts/camera.h"
#include "app/ui/scene_build/scripts/fixed_pin.h"
#include "app/ui/scene_build/scripts/force_gear_left_right.h"

namespace app::parts {

PartTable pinParts() {
    return {
        part<LooseJoint>("loose_joint", "LooseJoint"),
        part<FixedPin>("fixed_pin", "FixedPin"),
        part<Camera>("camera", "Camera"),
        part<ArmJoint>("arm_joint", "ArmJoint"),
        part<Gear>("gear", "Gear"),
        part<ForceGearLeftRight>("force_gear_left_right", "ForceGearLeftRight"),
        part<GearWithHole>("gear_with_hole", "GearWithHole"),
    };
}

}  // namespace app::parts
