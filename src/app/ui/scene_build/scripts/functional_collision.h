#pragma once

#include <memory>
#include <string>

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
    virtual void tick(double ms) {}  // as the part's own
    virtual void removePinsPhysicsAndHide() {}
};

// For a part of any shape whose material says so; nullptr for all others. zones/zone_parts.cpp lists these materials.
std::unique_ptr<FunctionalCollision> mixinFunctionalCollision(Base& part, IMachine& machine);
bool hasFunctionalCollision(const std::string& material);

}  // namespace app::parts
