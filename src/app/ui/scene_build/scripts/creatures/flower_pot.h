#pragma once

#include "app/ui/scene_build/scripts/creatures/two_modes.h"

namespace platform {
struct ParticleCollisionEvent;
}

namespace app::parts {

// A flower that grows with the water that falls into its pot.
class FlowerPot : public TwoModes {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;

    void start(IMachine& machine) override;
    void stop(bool noDetector = false) override;

protected:
    void setPhysicProperties() override {}  // a pot is a pot

private:
    void drink(const platform::ParticleCollisionEvent& event);
    void growSoon();
    void grow();
    void resetFlower();
    void showStage(int number);  // from 1

    platform::Group* stages = nullptr;
    int numFixtures = 0;  // the last one is the earth, which drinks
    int numWater = 0;     // drops so far
    int flowerIndex = 1;
    bool isGrowthPending = false;
};

}  // namespace app::parts
