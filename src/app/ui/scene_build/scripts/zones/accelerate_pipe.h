#pragma once

#include "app/ui/scene_build/scripts/shapes/shapes.h"

namespace app::parts {

// A piece of pipe that does something to what rolls through it.
class AcceleratePipe : public Beam {
public:
    enum class Action { accelerate, decelerate, reset };
    explicit AcceleratePipe(Action action) : Beam(shapes::acceleratePipe), action(action) {}
    void initialize(const PartRecord& info, const PartOptions& options) override;

protected:
    void setPhysicProperties() override {}  // its material is only seen
    std::unique_ptr<FunctionalCollision> createFunctionalCollision(IMachine& machine) override;

private:
    const Action action;
};

}  // namespace app::parts
