#pragma once

#include "app/ui/scene_build/scripts/contact_zone.h"
#include "app/ui/scene_build/scripts/rect.h"

namespace app::parts {

// Watches what rolls through a pipe.
class PipeZone : public ContactZone {
public:
    explicit PipeZone(Base& part) : ContactZone(part) { startListening(); }

protected:
    bool concerns(const Base& other) const override { return (other.isCircle || other.isRect) && other.triggerFilter; }
};

// Gives everything that comes in a push along its way.
class AcceleratePipe : public Beam {
public:
    AcceleratePipe() : Beam(shapes::blockPipe) {}

protected:
    void setPhysicProperties() override {}  // its material is only seen
    std::vector<platform::Fixture> onCreateFixtures(const platform::Fixture& material) const override;
    std::unique_ptr<FunctionalCollision> createFunctionalCollision(IMachine& machine) override;
};

}  // namespace app::parts
