#include "app/ui/scene_build/scripts/arm_joint.h"
#include "app/ui/scene_build/scripts/camera.h"
#include "app/ui/scene_build/scripts/deco.h"
#include "app/ui/scene_build/scripts/eye.h"
#include "app/ui/scene_build/scripts/fixed_pin.h"
#include "app/ui/scene_build/scripts/force_gear_left_right.h"
#include "app/ui/scene_build/scripts/motor_joint.h"
#include "app/ui/scene_build/scripts/note.h"
#include "app/ui/scene_build/scripts/riding_pin.h"
#include "app/ui/scene_build/scripts/sensor_motor_joint.h"
#include "app/ui/scene_build/scripts/skin.h"
#include "app/ui/scene_build/scripts/teleportation_set.h"

namespace app::parts {

namespace {

constexpr PartTraits pin{.tool = ToolKind::pin, .hasOutline = true};
constexpr PartTraits wired{.tool = ToolKind::rope};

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
        part<Deco>("deco", "Deco").with({.hasOutline = true, .isDeco = true}),
        part<Eye>("eye", "Eye").with({.hasOutline = true}),
        part<Eye>("sticker", "Sticker").with({.hasOutline = true}),
        part<Skin>("skin", "Skin").with({.hasOutline = true, .isSkin = true}),
        part<Skin>("sticker_skin", "StickerSkin", true).with({.hasOutline = true, .isSkin = true}),
        part<SkinPin>("skin_pin", "SkinPin").with({.tool = ToolKind::pin, .hasOutline = true, .isSkinPin = true}),
        part<Note>("note", "Note").with({.hasOutline = true}),
    };
}

}  // namespace app::parts
