#pragma once

#include <memory>

namespace platform {
class DisplayObject;
}

namespace app {
class IMachine;
}

namespace app::parts {

class Base;

// What a part of goal or reset material does during a run, beside everything that it does by itself. Made when the part
// has started, gone when it stops.
class FunctionalCollision {
public:
    virtual ~FunctionalCollision() = default;
    virtual void create(IMachine& machine) {}
    virtual void removePinsPhysicsAndHide() {}
};

// nullptr for a material that does nothing. `body` is what collides.
std::unique_ptr<FunctionalCollision> mixinFunctionalCollision(Base& part, platform::DisplayObject* body);

}  // namespace app::parts
