/*
 * Builds physics joints from the joint entries of a level file and ties them to the two sprites
 * they connect. jointWithDictionary() makes the record and passes it to
 * createJointFromDictionary(), which finds the sprites through the loader, lets makeJoint() choose
 * by "Type", and enters the record in the lhAttachedJoint list of both sprites. The sprites
 * therefore have to be loaded before their joints. removeSelf() undoes this: it takes the record
 * out of the lists, removes the physics joint and clears the fields.
 */
#include "levels/physics/lh_joint.h"

#include "levels/files/lh_helpers.h"
#include "levels/level_haven_loader.h"
#include "levels/nodes/lh_sprite.h"
#include "platform/program/log.h"

namespace levels {

using platform::physics;
using platform::Point;
using platform::Ref;

namespace {

enum Kind { distance = 0, pivot = 1, piston = 2, pulley = 3, gear = 4, wheel = 5, weld = 6, friction = 8 };

constexpr double wheelStrength = 10000;

// Without a joint, kind may be null, so it must not be read before joint is tested.
struct Made {
    const char* kind;
    Ref<platform::Joint> joint;
};

// The editor turns the other way.
void setMotor(platform::Joint& joint, const LHDictionary& info) {
    joint.setMotorEnabled(info.boolForKey("EnableMotor"));
    joint.setMotorSpeed(-info.floatForKey("MotorSpeed"));
}

void setLimits(platform::Joint& joint, const LHDictionary& info, double lower, double upper) {
    joint.setLimitEnabled(info.boolForKey("EnableLimit"));
    joint.setLimits(lower, upper);
}

void setSpring(platform::Joint& joint, const LHDictionary& info) {
    joint.setSpring(info.floatForKey("Frequency"), info.floatForKey("Damping"));
}

Made makeJoint(const LHDictionary& info, LHSprite* a, LHSprite* b) {
    // Anchors are offsets from the sprite's position and grow with its scale: an anchor of (10, 0)
    // at lhScaleWidth 2 lies 20 along x.
    auto anchorOn = [&](const LHSprite& sprite, const char* key) {
        if (info.boolForKey("CenterOfMass")) return sprite.position();
        const Point anchor = info.pointForKey(key);
        return sprite.position() + Point{anchor.x * sprite.lhScaleWidth, anchor.y * sprite.lhScaleHeight};
    };
    const Point onA = anchorOn(*a, "AnchorA"), onB = anchorOn(*b, "AnchorB");
    // Kept as it was read, so that the log can show the number of an unknown type.
    const double type = info.intForKey("Type");
    switch (lh_toInt(type)) {
        case distance: {
            Ref<platform::Joint> joint = physics().distance(a, b, onA, onB);
            if (joint) setSpring(*joint, info);
            return {"distance", joint};
        }
        case pivot: {
            Ref<platform::Joint> joint = physics().pivot(a, b, onA.x, onA.y);
            if (!joint) return {};
            setMotor(*joint, info);
            joint->setMaxMotorTorque(info.floatForKey("MaxTorque"));
            setLimits(*joint, info, info.floatForKey("LowerAngle"), info.floatForKey("UpperAngle"));
            return {"pivot", joint};
        }
        case piston: {
            const Point axis = info.pointForKey("Axis");
            Ref<platform::Joint> joint = physics().piston(a, b, onA.x, onA.y, axis.x, axis.y);
            if (!joint) return {};
            setMotor(*joint, info);
            joint->setMaxMotorForce(info.floatForKey("MaxMotorForce"));
            // Translations count half here, unlike the angles of a pivot: limits of -80 and 80
            // become -40 and 40.
            setLimits(*joint, info, info.floatForKey("LowerTranslation") / 2, info.floatForKey("UpperTranslation") / 2);
            return {"piston", joint};
        }
        case pulley: {
            // The ground anchors are added as they are, without the sprite's scale that onA and
            // onB have in them.
            const Point groundA = a->position() + info.pointForKey("GroundAnchorRelativeA");
            const Point groundB = b->position() + info.pointForKey("GroundAnchorRelativeB");
            return {"pulley", physics().pulley(a, b, groundA, groundB, onA, onB, info.floatForKey("Ratio"))};
        }
        case gear:
            platform::log("Gear joints of LevelHaven files are not supported.");
            return {};
        case wheel: {
            const Point axis = info.pointForKey("Axis");
            Ref<platform::Joint> joint = physics().wheel(a, b, onA.x, onA.y, a->width() * a->xScale() * axis.x,
                                                         a->height() * a->xScale() * axis.y);
            if (!joint) return {};
            setSpring(*joint, info);
            joint->setMotorEnabled(info.boolForKey("EnableMotor"));
            joint->setMaxMotorTorque(info.floatForKey("MaxTorque") * wheelStrength);
            // The speed is scaled like the torque, so 3 becomes -30000. With the motor off it
            // isn't touched.
            if (joint->isMotorEnabled()) joint->setMotorSpeed(-info.floatForKey("MotorSpeed") * wheelStrength);
            return {"wheel", joint};
        }
        case weld: {
            Ref<platform::Joint> joint = physics().weld(a, b, onA.x, onA.y);
            // With both at zero no spring is set, and the weld stays as it was created.
            if (joint && (info.floatForKey("Damping") != 0 || info.floatForKey("Frequency") != 0))
                setSpring(*joint, info);
            return {"weld", joint};
        }
        case friction: {
            Ref<platform::Joint> joint = physics().friction(a, b, onA.x, onA.y);
            if (!joint) return {};
            joint->setMaxForce(info.floatForKey("MaxForce"));
            joint->setMaxTorque(info.floatForKey("MaxTorque"));
            return {"friction", joint};
        }
        default:
            platform::log("Unknown joint type " + lh_numberToString(type) + " in LevelHaven file.");
            return {};
    }
}

}  // namespace

Ref<LHJoint> LHJoint::jointWithDictionary(const std::optional<LHDictionary>& info, LevelHavenLoader* loader) {
    if (!info) {
        platform::log("ERROR: joint info dictionary is nil");
        return nullptr;
    }
    Ref<LHJoint> made = platform::make<LHJoint>();
    made->lhParentLoader = loader;
    made->lhUniqueName = info->stringForKey("UniqueName");
    made->lhTag = lh_toInt(info->intForKey("Tag"));
    // Needs lhParentLoader set above, since the sprites are looked up through it. Whatever comes
    // of this, the record is returned.
    made->createJointFromDictionary(*info);
    return made;
}

void LHJoint::createJointFromDictionary(const LHDictionary& info) {
    if (!lhParentLoader) return;
    LHSprite* a = lhParentLoader->spriteWithUniqueName(info.stringForKey("ObjectA"));
    LHSprite* b = lhParentLoader->spriteWithUniqueName(info.stringForKey("ObjectB"));
    // The loader must already know both sprites; otherwise the record stays without sprites and
    // joint.
    if (!a || !b) return;
    if (a == b) {
        platform::log("ERROR: ObjectA equal ObjectB in joint creation - Box2D will assert.");
        return;
    }
    lhSpriteA = a;
    lhSpriteB = b;
    const Made made = makeJoint(info, a, b);
    // A failed joint leaves the sprites set but doesn't enter the record in their lists.
    // lhJointType keeps its default "distance" then, so only physicsJoint tells whether there is a
    // joint.
    if (!made.joint) return;
    physicsJoint = made.joint;
    lhJointType = made.kind;
    for (LHSprite* sprite : {a, b}) sprite->lhAttachedJoint.push_back(this);
}

void LHJoint::removeSelf() {
    // Erasing the list entries below may drop the last other reference; this one keeps the object
    // alive until its members are cleared.
    Ref<LHJoint> kept(this);
    for (LHSprite* sprite : {lhSpriteA.get(), lhSpriteB.get()})
        if (sprite) std::erase_if(sprite->lhAttachedJoint, [this](const Ref<LHJoint>& each) { return each == this; });
    if (physicsJoint) physicsJoint->removeSelf();
    physicsJoint = nullptr;
    lhSpriteA = lhSpriteB = {};
    lhParentLoader = nullptr;
    lhUniqueName.clear();
    lhJointType.clear();
    lhTag = 0;
}

}  // namespace levels
