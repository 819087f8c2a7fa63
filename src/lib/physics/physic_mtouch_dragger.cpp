#include "lib/physics/physic_mtouch_dragger.h"

#include <algorithm>

namespace lib {

using platform::DisplayObject;
using platform::Joint;
using platform::Point;
using platform::Ref;
using platform::TouchEvent;
using platform::TouchPhase;

bool isOnBody(double x, double y, DisplayObject* body) {
    platform::Group* space = body->parent();
    if (!space) return false;
    Point at = space->contentToLocal({x, y});
    auto nearby = platform::physics().queryRegion(at.x - 1, at.y - 1, at.x + 1, at.y + 1);
    if (std::find(nearby.begin(), nearby.end(), body) == nearby.end()) return false;

    platform::Bounds box = body->contentBounds();
    Point from = space->contentToLocal({box.xMin - 1, box.yMin - 1});
    Point to = space->contentToLocal({box.xMax + 1, box.yMax + 1});
    auto isMetFrom = [&](Point start) {
        auto hits = platform::physics().rayCast(start, at);
        return std::any_of(hits.begin(), hits.end(), [body](const auto& hit) { return hit.object == body; });
    };
    return isMetFrom({from.x, at.y}) && isMetFrom({to.x, at.y}) && isMetFrom({at.x, from.y}) &&
           isMetFrom({at.x, to.y});
}

PhysicMTouchDragger::PhysicMTouchDragger(double force) : force(force) {}

PhysicMTouchDragger::~PhysicMTouchDragger() {
    onDrag.clear();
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
        finger.joint->removeSelf();
        TouchEvent event;
        event.phase = TouchPhase::cancelled;
        event.id = id;
        event.target = finger.body;
        onDrag(event);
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
            found->second.joint->setTarget(to.x, to.y);
        }
    } else {
        found->second.joint->removeSelf();
        fingers.erase(found);
    }
    onDrag(event);
    return true;
}

bool PhysicMTouchDragger::begin(DisplayObject* body, TouchEvent& event) {
    if (!isOnBody(event.x, event.y, body)) return false;
    platform::touches().setFocus(body, event.id);
    onDrag(event);
    Point at = body->parent()->contentToLocal({event.x, event.y});
    Ref<Joint> joint = platform::physics().touch(body, at.x, at.y, force);
    if (joint) fingers[event.id] = {body, joint};
    return true;
}

}  // namespace lib
