#include "app/ui/scene_build/scripts/arm_joint.h"
#include "app/ui/scene_build/scripts/camera.h"
#include "app/ui/scene_build/scripts/fixed_pin.h"
#include "app/ui/scene_build/scripts/force_gear_left_right.h"
#include "app/ui/scene_build/scripts/motor_joint.h"

namespace app::parts {

PartTable pinParts() {
    return {
        part<LooseJoint>("loose_joint", "LooseJoint"),
        part<FixedPin>("fixed_pin", "FixedPin"),
        part<Camera>("camera", "Camera"),
        part<ArmJoint>("arm_joint", "ArmJoint"),
        part<MotorJoint>("motor_joint", "MotorJoint"),
        part<MotorJoint>("motor_left_joint", "MotorLeftJoint", -240.0),
        part<ManualMotorJoint>("manual_motor_joint", "ManualMotorJoint"),
        part<MotorLeftRightJoint>("motor_left_right_joint", "MotorLeftRightJoint"),
        part<PistonJoint>("piston_joint", "PistonJoint"),
        part<Gear>("gear", "Gear"),
        part<ForceGearLeftRight>("force_gear_left_right", "ForceGearLeftRight"),
        part<GearWithHole>("gear_with_hole", "GearWithHole"),
    };
}

}  // namespace app::parts
