#include "app/model/loader/godot/godot_joint.h"

#include "app/model/loader/godot/godot_bezier_track.h"
#include "app/model/loader/godot/godot_loader.h"
#include "platform/program/log.h"

namespace app {

using platform::DisplayObject;
using platform::Joint;
using platform::Json;
using platform::physics;
using platform::Point;
using platform::Ref;

namespace {

Point pointOf(const Json& record, const char* key) {
    auto numbers = record.value(key, std::vector<double>{0, 0});
    return {numbers.at(0), numbers.at(1)};
}

DisplayObject* objectOf(const Json& record, const char* key, const GodotLoader& loader) {
    GodotSprite* sprite = loader.spriteWithUniqueName(record.value(key, ""));
    return sprite ? sprite->view.get() : nullptr;
}

// The file's anchors count from where it puts an object. Tracks have their origin elsewhere.
Point anchorOf(const Json& record, const char* key, const DisplayObject* object) {
    auto* track = dynamic_cast<const GodotBezierTrack*>(object);
    return pointOf(record, key) - (track ? track->anchorOffset : Point());
}

Ref<Joint> coupledJoint(const Json& record, const char* key, const GodotLoader& loader) {
    GodotJoint* joint = loader.jointWithUniqueName(record.value(key, ""));
    return joint ? joint->getPhysicsJoint() : nullptr;
}

void setMotor(Joint& joint, const Json& record) {
    joint.setMotorEnabled(record.value("isMotorEnabled", false));
    joint.setMaxMotorTorque(record.value("maxMotorTorque", 0.0));
    joint.setMaxMotorForce(record.value("maxMotorForce", 0.0));
    joint.setMotorSpeed(record.value("motorSpeed", 0.0));
}

void setLimits(Joint& joint, const Json& record, const char* key) {
    Point limits = pointOf(record, key);
    joint.setLimitEnabled(record.value("isLimitEnabled", false));
    joint.setLimits(limits.x, limits.y);
}

Ref<Joint> createTouch(const Json& record, DisplayObject* a, Point at) {
    Ref<Joint> joint = physics().touch(a, at.x, at.y, record.value("maxForce", 0.0));
    if (!joint) return joint;
    joint->setSpring(record.value("frequency", 0.0), record.value("dampingRatio", 0.0));
    joint->setTarget(at.x, at.y);
    return joint;
}

Ref<Joint> create(const Json& record, const GodotLoader& loader) {
    const std::string type = record.value("type", "");
    DisplayObject* a = objectOf(record, "a", loader);
    DisplayObject* b = objectOf(record, "b", loader);
    if (!a || (!b && type != "touch")) {
        platform::logOnce("Joint " + record.value("name", "") + " of " + loader.levelFile + " lacks an object");
        return nullptr;
    }
    if (type == "gear") {
        Ref<Joint> first = coupledJoint(record, "joint_a", loader), second = coupledJoint(record, "joint_b", loader);
        return first && second ? physics().gear(first, second, record.value("ratio", 1.0)) : nullptr;
    }
    const Point onA = a->position() + anchorOf(record, "anchor_a", a);
    if (type == "touch") return createTouch(record, a, onA);

    const Point onB = b->position() + anchorOf(record, "anchor_b", b);
    const Point axis = pointOf(record, "axis");
    const double frequency = record.value("frequency", 0.0), damping = record.value("dampingRatio", 0.0);
    Ref<Joint> joint;
    if (type == "pivot") {
        joint = physics().pivot(a, b, onA.x, onA.y);
        if (joint) setMotor(*joint, record);
        if (joint) setLimits(*joint, record, "rotationLimit");
    } else if (type == "weld") {
        joint = physics().weld(a, b, onA.x, onA.y);
        if (joint && (frequency != 0 || damping != 0)) joint->setSpring(frequency, damping);
    } else if (type == "wheel") {
        joint = physics().wheel(a, b, onA.x, onA.y, axis.x, axis.y);
        if (joint) setMotor(*joint, record);
        if (joint) joint->setSpring(record.value("springFrequency", 0.0), record.value("springDampingRatio", 0.0));
    } else if (type == "piston") {
        joint = physics().piston(a, b, onA.x, onA.y, axis.x, axis.y);
        if (joint) setMotor(*joint, record);
        if (joint) setLimits(*joint, record, "limit");
    } else if (type == "rope") {
        joint = physics().rope(a, b, anchorOf(record, "anchor_a", a), anchorOf(record, "anchor_b", b));
        if (joint && record.value("maxLength", 0.0) > 1) joint->setMaxLength(record["maxLength"]);
    } else if (type == "distance") {
        joint = physics().distance(a, b, onA, onB);
        if (joint) joint->setSpring(frequency, damping);
    } else if (type == "friction") {
        joint = physics().friction(a, b, onA.x, onA.y);
        if (joint) joint->setMaxForce(record.value("maxForce", 0.0));
        if (joint) joint->setMaxTorque(record.value("maxTorque", 0.0));
    } else if (type == "pulley") {
        const Point ropeA = a->position() + anchorOf(record, "rope_anchor_a", a);
        const Point ropeB = b->position() + anchorOf(record, "rope_anchor_b", b);
        joint = physics().pulley(a, b, ropeA, ropeB, onA, onB, record.value("ratio", 1.0));
    }
    return joint;
}

}  // namespace

GodotJoint::GodotJoint(const Json& record, const GodotLoader& loader)
    : name(record.value("name", "")), joint(create(record, loader)) {}

void GodotJoint::removeSelf() {
    if (joint) joint->removeSelf();
    joint = nullptr;
}

}  // namespace app
