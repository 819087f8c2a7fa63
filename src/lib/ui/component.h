#pragma once

#include <typeindex>

#include "platform/display/display.h"
#include "platform/input/touch.h"

namespace lib {

struct Size {
    double width = 0;
    double height = 0;
};

// A way of behaving that is attached to a display object (its target): being pressed, dragged, scrolled, pinched. An
// object has at most one component of a kind.
//
//     Component::add<Button>(image, {.onRelease = [](platform::TouchEvent&) { ... }});
//     Component::disable<Button>(image);
//
// Every kind has its own `Params`. A component lives as long as its target is shown: removing the target switches the
// component off and drops it.
class Component : public platform::Object {
public:
    virtual void enable() = 0;   // starts listening; calling it again changes nothing
    virtual void disable() = 0;  // stops listening and lets go of a touch it holds

    // nullptr once the target is gone.
    platform::DisplayObject* target() const { return targetObject.get(); }

    // Makes the component and enables it. When the target has one already, that one is answered as it is.
    template <class Kind>
    static Kind* add(platform::DisplayObject* target, typename Kind::Params params = {}) {
        if (Kind* present = get<Kind>(target)) return present;
        auto made = platform::make<Kind>(target, std::move(params));
        store(target, typeid(Kind), made);
        made->enable();
        return made;
    }
    template <class Kind>
    static Kind* get(const platform::DisplayObject* target) {
        return static_cast<Kind*>(find(target, typeid(Kind)));
    }
    template <class Kind>
    static void enable(const platform::DisplayObject* target) {
        if (Component* component = find(target, typeid(Kind))) component->enable();
    }
    template <class Kind>
    static void disable(const platform::DisplayObject* target) {
        if (Component* component = find(target, typeid(Kind))) component->disable();
    }
    template <class Kind>
    static void remove(platform::DisplayObject* target) {
        drop(target, typeid(Kind));
    }
    static void removeAll(platform::DisplayObject* target);

protected:
    explicit Component(platform::DisplayObject* target) : targetObject(target) {}

    // The object's touches go to `component->touch(event)`, until it stops listening to the object.
    template <class Kind>
    static void listenToTouches(platform::DisplayObject* object, Kind* component) {
        if (!object) return;
        object->listen<platform::TouchEvent>(component, [kept = platform::Ref(component)](platform::TouchEvent& event) {
            return kept->touch(event);
        });
    }

private:
    static void store(platform::DisplayObject* target, std::type_index kind, platform::Ref<Component> component);
    static Component* find(const platform::DisplayObject* target, std::type_index kind);
    static void drop(platform::DisplayObject* target, std::type_index kind);

    platform::Weak<platform::DisplayObject> targetObject;
};

}  // namespace lib
