#include "app/ui/scene_build/scripts/creatures/flower_pot.h"

#include "app/ui/scene_build/scripts/level_objects.h"
#include "platform/physics/particles.h"

namespace app::parts {
namespace {

using platform::ParticleCollisionEvent;

constexpr int dropsForAStage = 150;

}  // namespace

void FlowerPot::initialize(const PartRecord& info, const PartOptions& options) {
    TwoModes::initialize(info, options);
    GodotSprite* pot = sprite("body");
    auto& group = need<platform::Group>(pot, "body");
    body = &group;
    stages = &need<platform::Group>(group.child(0), "stages");
    if (!pot->physicProperties) throw std::runtime_error("the pot has no fixtures");
    numFixtures = static_cast<int>(pot->physicProperties->fixturesAt(1, 1).size());
    resizeAxis.limitWidth = 64;
    resizeAxis.limitMaxWidth = 256;
    resetFlower();
}

void FlowerPot::start(IMachine& machine) {
    TwoModes::start(machine);
    body->listen<ParticleCollisionEvent>(this, [this](ParticleCollisionEvent& event) { drink(event); });
}

void FlowerPot::drink(const ParticleCollisionEvent& event) {
    if (!event.hasBegun || event.fixture != numFixtures - 1) return;
    // At once: a drop that has moved on would lie on the earth for good.
    event.system->destroyInBox(event.at.x, event.at.y, 8, 8);
    ++numWater;
    growSoon();
}

void FlowerPot::growSoon() {
    if (isGrowthPending) return;
    isGrowthPending = true;
    later(100, [this] { grow(); });
}

// One stage at a time, however much has fallen in meanwhile.
void FlowerPot::grow() {
    isGrowthPending = false;
    const int earned = numWater / dropsForAStage;
    if (flowerIndex < earned) ++flowerIndex;
    showStage(flowerIndex);
    if (flowerIndex < stages->numChildren()) {
        if (flowerIndex < earned) growSoon();
        return;
    }
    body->unlisten<ParticleCollisionEvent>(this);
    EatCompleteEvent full{this};
    dispatchToAll(full);
}

void FlowerPot::showStage(int number) {
    for (int i = 0; i < stages->numChildren(); ++i) stages->child(i)->setVisible(i + 1 == number);
}

void FlowerPot::stop(bool noDetector) {
    body->unlisten<ParticleCollisionEvent>(this);
    resetFlower();
    TwoModes::stop(noDetector);
}

void FlowerPot::resetFlower() {
    numWater = 0;
    flowerIndex = 1;
    isGrowthPending = false;
    showStage(1);
}

}  // namespace app::parts
