#include "app/ui/scene_build/scripts/pins/arm_joint.h"
#include "app/ui/scene_build/scripts/pins/bone_connector.h"
#include "app/ui/scene_build/scripts/pins/camera.h"
#include "app/ui/scene_build/scripts/pins/fixed_pin.h"
#include "app/ui/scene_build/scripts/pins/force_gear_left_right.h"
#include "app/ui/scene_build/scripts/pins/gear.h"
#include "app/ui/scene_build/scripts/pins/loose_joint.h"
#include "app/ui/scene_build/scripts/pins/motor_joint.h"
#include "app/ui/scene_build/scripts/pins/note.h"
#include "app/ui/scene_build/scripts/pins/riding_pin.h"
#include "app/ui/scene_build/scripts/pins/sensor_motor_joint.h"
#include "app/ui/scene_build/scripts/pins/teleportation_set.h"

namespace app::parts {

namespace {

constexpr PartTraits pin{.tool = ToolKind::pin, .hasOutline = true};
constexpr PartTraits wired{.tool = ToolKind::rope};
constexpr PartTraits fineSteps{.hasFineSteps = true};

}  // namespace

PartTable pinParts() {
    return {
        part<LooseJoint>("loose_joint", "LooseJoint").with(pin),
        part<FixedPin>("fixed_pin", "FixedPin").with({.tool = ToolKind::pin, .hasOutline = true, .isFixedPin = true}),
        part<Camera>("camera", "Camera").with({.tool = ToolKind::pin, .hasOutline = true, .isUnique = true}),
        part<ArmJoint>("arm_joint", "ArmJoint").with(pin),
        part<MotorJoint>("motor_joint", "MotorJoint").with(pin),
        part<MotorJoint>("motor_left_joint", "MotorLeftJoint", -240.0).with(pin),
        part<ManualMotorJoint>("manual_motor_joint", "ManualMotorJoint")
            .with({.tool = ToolKind::pin, .hasOutline = true, .isUnique = true, .isManualMotorJoint = true}),
        part<MotorLeftRightJoint>("motor_left_right_joint", "MotorLeftRightJoint").with(pin),
        part<PistonJoint>("piston_joint", "PistonJoint"),
        part<ShakeJoint>("shake_joint", "ShakeJoint"),
        part<TouchJoint>("touch_joint", "TouchJoint").with(pin),
        part<Tracer>("tracer", "Tracer").with(pin),
        part<Gear>("gear", "Gear").with(pin),
        part<ForceGearLeftRight>("force_gear_left_right", "ForceGearLeftRight").with(pin),
        part<GearWithHole>("gear_with_hole", "GearWithHole").with({.tool = ToolKind::pin}),
        part<SensorMotorJoint>("sensor_motor_joint", "SensorMotorJoint").with(wired),
        part<SensorMotorJoint>("sensor_motor_joint_2", "SensorMotorJoint2",
                               SwitchKind{.first = 1, .other = -1, .isTwoWay = true})
            .with(wired),
        part<SensorMotorJoint>("sensor_motor_left_right_joint", "SensorMotorLeftRightJoint",
                               SwitchKind{.first = 1, .other = -1})
            .with(wired),
        part<TeleportationSet>("teleportation_set", "TeleportationSet").with(wired),
        part<TeleportationSet>("teleportation_set2", "TeleportationSet2", true).with(wired),
        part<Note>("note", "Note").with({.hasOutline = true}),
        part<BoneConnector>("bone_connector", "BoneConnector", BoneEnd::turns, BoneEnd::turns).with(fineSteps),
        part<BoneConnector>("bone_connector_2", "BoneConnector2", BoneEnd::firm, BoneEnd::turns).with(fineSteps),
        part<BoneConnector>("bone_connector_3", "BoneConnector3", BoneEnd::firm, BoneEnd::firm).with(fineSteps),
        part<BoneConnector>("bone_connector_4", "BoneConnector4", BoneEnd::firm, BoneEnd::none).with(fineSteps),
        part<BoneConnector>("bone_connector_5", "BoneConnector5", BoneEnd::turns, BoneEnd::none).with(fineSteps),
    };
}

}  // namespace app::parts
