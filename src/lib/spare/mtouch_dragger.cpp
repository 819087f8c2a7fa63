/*
 * Keeps a table from each finger to the object it holds and that finger's last place. Coming down
 * makes the entry and takes the focus, moves shift the object by the difference, and lifting drops
 * the entry.
 */
#include "lib/spare/mtouch_dragger.h"

#include "lib/graphics/display_ext.h"

namespace lib {
using platform::DisplayObject;
using platform::TouchEvent;
using platform::TouchPhase;

// Ends because removeObject takes out every entry of the object it is given.
MTouchDragger::~MTouchDragger() {
    while (!dragObjects.empty()) removeObject(dragObjects.back());
}

void MTouchDragger::addObject(DisplayObject* object) {
    dragObjects.push_back(object);
    object->listen<TouchEvent>(this, [this, object](TouchEvent& event) { return touch(object, event); });
}

void MTouchDragger::removeObject(DisplayObject* object) {
    // The list may hold the last reference, and the object is still compared with below.
    platform::Ref<DisplayObject> kept(object);
    object->unlisten<TouchEvent>(this);
    std::erase_if(dragObjects, [object](const auto& each) { return each == object; });
    std::erase_if(fingers, [object](const auto& finger) {
        if (finger.second.object != object) return false;
        // The focus is given back only where it is still this object's.
        if (platform::touches().focus(finger.first) == object) platform::touches().setFocus(nullptr, finger.first);
        return true;
    });
}

bool MTouchDragger::touch(DisplayObject* object, TouchEvent& event) {
    platform::Ref<DisplayObject> kept(object);
    if (event.phase == TouchPhase::began) {
        fingers[event.id] = {object, {event.x, event.y}};
        platform::touches().setFocus(object, event.id);
        onDrag(event);
        return false;
    }
    auto finger = fingers.find(event.id);
    // The entry may be gone, as after removeObject, or belong to another object.
    if (finger == fingers.end() || finger->second.object != object) return false;
    if (event.phase == TouchPhase::moved) {
        const Point way = Point{event.x, event.y} - std::exchange(finger->second.last, {event.x, event.y});
        // The finger's way is divided by the parent's zoom: 10 units at a scale of 2 move the
        // object by 5.
        const Scale scale = object->parent() ? absGetWorldScale(object->parent()) : Scale{};
        if (scale.x > 0 && scale.y > 0) object->translate(way.x / scale.x, way.y / scale.y);
    } else {
        fingers.erase(finger);
        event.phase = TouchPhase::ended;
    }
    onDrag(event);
    return true;
}

}  // namespace lib
