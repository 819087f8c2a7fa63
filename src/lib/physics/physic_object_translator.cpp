/*
 * Holds a body by a touch joint and moves the joint's target, so that the physics pulls the body
 * along instead of placing it.
 */
#include "lib/physics/physic_object_translator.h"

namespace lib {

// The body must not be null even when a point is given, since its position is read either way.
PhysicObjectTranslator::PhysicObjectTranslator(platform::DisplayObject* body, double maxForce,
                                               std::optional<platform::Point> at)
    : physicObject(body),
      initPos(at.value_or(body->position())),
      touchJoint(platform::physics().touch(body, initPos.x, initPos.y, maxForce)) {}

void PhysicObjectTranslator::translateTo(double x, double y) {
    if (touchJoint) touchJoint->setTarget(x, y);
}

// Offsets don't add up: translate(5, 0) called twice still aims 5 from the start.
void PhysicObjectTranslator::translate(double dx, double dy) { translateTo(initPos.x + dx, initPos.y + dy); }

void PhysicObjectTranslator::pause() {
    constexpr double nearlyNone = 1e-6;  // 0 would be the usual force
    if (touchJoint) touchJoint->setMaxForce(nearlyNone);
}

void PhysicObjectTranslator::resume() {
    if (touchJoint) touchJoint->setMaxForce(strong);
}

void PhysicObjectTranslator::removeSelf() {
    if (touchJoint) touchJoint->removeSelf();
    // With the joint cleared, a second call, such as the destructor's, does nothing.
    touchJoint = nullptr;
    physicObject = nullptr;
}

}  // namespace lib
