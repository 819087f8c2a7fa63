#pragma once

#include <unordered_map>
#include <vector>

#include "lib/physics/physic_object_translator.h"
#include "lib/ui/handlers.h"
#include "platform/display/shapes.h"
#include "platform/input/touch.h"

namespace lib {

// Lets fingers pull bodies while the physics runs. Each finger pulls by a joint of its own at the point that it
// touched, and keeps the body when it slides off its outline. The fingers are let go when the dragger is destroyed.
class PhysicMTouchDragger {
public:
    explicit PhysicMTouchDragger(double force = PhysicObjectTranslator::strong);
    ~PhysicMTouchDragger();
    PhysicMTouchDragger(const PhysicMTouchDragger&) = delete;
    PhysicMTouchDragger& operator=(const PhysicMTouchDragger&) = delete;

    void addObject(platform::DisplayObject* body);
    void removeObject(platform::DisplayObject* body);  // lets every finger go, whatever body it holds
    const std::vector<platform::Ref<platform::DisplayObject>>& getObjects() const { return dragObjects; }

    // Every event of a finger that holds a body; its target is the body.
    Handlers<platform::TouchEvent&> onPMDrag;
    void cancel();  // lets every finger go
    // Takes a listener out, and switches the dragger off for good.
    void removeListener(Handlers<platform::TouchEvent&>::Id listener);

    void setDebug(bool value) { isDebug = value; }  // dots lie under the fingers that come

private:
    struct Finger {
        PhysicObjectTranslator translator;
        platform::Ref<platform::Circle> dot;  // only to be seen
        void letGo();
    };
    bool touch(platform::DisplayObject* body, platform::TouchEvent& event);
    bool begin(platform::DisplayObject* body, platform::TouchEvent& event);
    void forget(platform::DisplayObject* body);

    double force;
    bool isOff = false, isDebug = false;
    std::vector<platform::Ref<platform::DisplayObject>> dragObjects;
    std::unordered_map<platform::TouchId, Finger> fingers;
};

}  // namespace lib
