#pragma once

#include <optional>

#include "platform/physics/physics.h"

namespace lib {

// Pulls a body by one of its points, as a finger does. It lets go when it is dropped.
class PhysicObjectTranslator {
public:
    static constexpr double strong = 9999999;
    // `at`: in the coordinates of the body's parent; default: where the body stands.
    explicit PhysicObjectTranslator(platform::DisplayObject* body, double maxForce = strong,
                                    std::optional<platform::Point> at = {});
    ~PhysicObjectTranslator() { removeSelf(); }
    PhysicObjectTranslator(PhysicObjectTranslator&&) = default;
    PhysicObjectTranslator& operator=(PhysicObjectTranslator&&) = delete;

    platform::DisplayObject* getObject() const { return physicObject; }  // nullptr once it has let go
    void translateTo(double x, double y);
    void translate(double dx, double dy);  // from where it took hold
    void pause();
    void resume();  // with all its strength
    void removeSelf();

private:
    platform::Ref<platform::DisplayObject> physicObject;
    platform::Point initPos;
    platform::Ref<platform::Joint> touchJoint;  // nullptr when the object has no body
};

}  // namespace lib
