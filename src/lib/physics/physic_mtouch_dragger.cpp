/*
 * Turns touches on registered bodies into pulls by physics joints and reports them through
 * onPMDrag. A touch that begins on a body takes the focus and gets an entry in fingers under its
 * id; later events with that id move the joint's target or end the pull. Cancelling empties the
 * same map, so a finger may still be down and focused without pulling.
 */
#include "lib/physics/physic_mtouch_dragger.h"

#include "lib/physics/physic_helper.h"

namespace lib {

using platform::DisplayObject;
using platform::Point;
using platform::SlowTapEvent;
using platform::TapEvent;
using platform::TouchEvent;
using platform::TouchPhase;

namespace {

platform::Ref<platform::Circle> newTrackDot(Point at) {
    auto dot = platform::stage()->add<platform::Circle>(50);
    dot->setPosition(at);
    dot->setAlpha(0.5);
    return dot;
}

}  // namespace

PhysicMTouchDragger::PhysicMTouchDragger(double force) : force(force) {}

PhysicMTouchDragger::~PhysicMTouchDragger() {
    // Cleared before cancel, so that no listener is called while the dragger is being destroyed.
    onPMDrag.clear();
    cancel();
    for (const auto& body : dragObjects) forget(body);
}

void PhysicMTouchDragger::forget(DisplayObject* body) {
    body->unlisten<TouchEvent>(this);
    body->unlisten<TapEvent>(this);
    body->unlisten<SlowTapEvent>(this);
}

void PhysicMTouchDragger::addObject(DisplayObject* body) {
    dragObjects.push_back(body);
    body->listen<TouchEvent>(this, [this, body](TouchEvent& event) { return touch(body, event); });
    // Only a pull is meant for the body: a tap goes on to what lies beneath.
    body->listen<TapEvent>(this, [](TapEvent&) { return false; });
    body->listen<SlowTapEvent>(this, [](SlowTapEvent&) { return false; });
}

void PhysicMTouchDragger::removeObject(DisplayObject* body) {
    cancel();
    // Comes before the erasing, as the list may hold the last reference to the body.
    forget(body);
    std::erase_if(dragObjects, [body](const auto& each) { return each == body; });
}

void PhysicMTouchDragger::cancel() {
    // The map is emptied before the listeners are called: one that cancels again or removes an
    // object then finds no fingers and can't disturb this loop.
    for (auto& [id, finger] : std::exchange(fingers, {})) {
        // Kept here because letGo clears the translator's object, which the event still needs as
        // its target.
        platform::Ref<DisplayObject> body = finger.translator.getObject();
        finger.letGo();
        TouchEvent event;
        event.phase = TouchPhase::cancelled;
        event.id = id;
        event.target = body;
        onPMDrag(event);
    }
}

void PhysicMTouchDragger::Finger::letGo() {
    translator.removeSelf();
    if (dot) dot->removeSelf();
}

void PhysicMTouchDragger::removeListener(Handlers<TouchEvent&>::Id listener) {
    // The listener is already out and hears nothing of these cancellations; the remaining ones do.
    onPMDrag.remove(listener);
    cancel();
    isOff = true;
}

bool PhysicMTouchDragger::touch(DisplayObject* body, TouchEvent& event) {
    if (event.phase == TouchPhase::began) return begin(body, event);
    // The body holds its fingers until they are lifted, also those that pull no more.
    if (platform::touches().focus(event.id) != body) return false;
    auto found = fingers.find(event.id);
    // A finger that was cancelled or never got a joint: its event is used up, but not reported.
    if (found == fingers.end()) return true;

    if (event.phase == TouchPhase::moved) {
        if (body->parent()) {
            Point to = body->parent()->contentToLocal({event.x, event.y});
            found->second.translator.translateTo(to.x, to.y);
        }
        if (found->second.dot) found->second.dot->setPosition(event.x, event.y);
    } else {
        found->second.letGo();
        fingers.erase(found);
    }
    // Comes last, since a listener may change fingers and make the iterator invalid.
    onPMDrag(event);
    return true;
}

bool PhysicMTouchDragger::begin(DisplayObject* body, TouchEvent& event) {
    if (isOff || !isOnBody(event.x, event.y, body)) return false;
    // The parent exists, as isOnBody has just required it. The point is taken before the listeners
    // run, since they may remove the body.
    Point at = body->parent()->contentToLocal({event.x, event.y});
    platform::touches().setFocus(body, event.id);
    onPMDrag(event);  // may remove the body: then there is no joint
    if (!body->body()) return true;
    // An entry left under the same id must go first, because emplace doesn't replace an existing
    // one.
    if (auto old = fingers.extract(event.id)) old.mapped().letGo();
    fingers.emplace(event.id, Finger{PhysicObjectTranslator(body, force, at),
                                     isDebug ? newTrackDot({event.x, event.y}) : nullptr});
    return true;
}

}  // namespace lib
