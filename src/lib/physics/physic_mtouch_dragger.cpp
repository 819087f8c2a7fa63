#include "lib/physics/physic_mtouch_dragger.h"

#include "lib/physics/physic_helper.h"

namespace lib {

using platform::DisplayObject;
using platform::Joint;
using platform::Point;
using platform::Ref;
using platform::TouchEvent;
using platform::TouchPhase;

PhysicMTouchDragger::PhysicMTouchDragger(double force) : force(force) {}

PhysicMTouchDragger::~PhysicMTouchDragger() {
    onPMDrag.clear();
    cancel();
    for (const auto& body : dragObjects) body->unlisten<TouchEvent>(this);
}

void PhysicMTouchDragger::addObject(DisplayObject* body) {
    dragObjects.push_back(body);
    body->listen<TouchEvent>(this, [this, body](TouchEvent& event) { return touch(body, event); });
}

void PhysicMTouchDragger::removeObject(DisplayObject* body) {
    cancel();
    body->unlisten<TouchEvent>(this);
    std::erase_if(dragObjects, [body](const auto& each) { return each == body; });
}

void PhysicMTouchDragger::cancel() {
    for (auto& [id, finger] : std::exchange(fingers, {})) {
        finger.touchJoint->removeSelf();
        TouchEvent event;
        event.phase = TouchPhase::cancelled;
        event.id = id;
        event.target = finger.physicObject;
        onPMDrag(event);
    }
}

bool PhysicMTouchDragger::touch(DisplayObject* body, TouchEvent& event) {
    if (event.phase == TouchPhase::began) return begin(body, event);
    // The body holds its fingers until they are lifted, also those that pull no more.
    if (platform::touches().focus(event.id) != body) return false;
    auto found = fingers.find(event.id);
    if (found == fingers.end()) return true;

    if (event.phase == TouchPhase::moved) {
        if (body->parent()) {
            Point to = body->parent()->contentToLocal({event.x, event.y});
            found->second.touchJoint->setTarget(to.x, to.y);
        }
    } else {
        found->second.touchJoint->removeSelf();
        fingers.erase(found);
    }
    onPMDrag(event);
    return true;
}

bool PhysicMTouchDragger::begin(DisplayObject* body, TouchEvent& event) {
    if (!isOnBody(event.x, event.y, body)) return false;
    Point at = body->parent()->contentToLocal({event.x, event.y});
    platform::touches().setFocus(body, event.id);
    onPMDrag(event);  // may remove the body: then there is no joint
    Ref<Joint> joint = platform::physics().touch(body, at.x, at.y, force);
    if (joint) fingers[event.id] = {body, joint};
    return true;
}

}  // namespace lib
