#pragma once

#include <vector>

#include "platform/physics/liquid.h"

namespace platform {

// Where drops meet the fixtures of the world: keeps them outside, and lets them push the bodies.
class Shore {
public:
    struct Touch {
        std::uint32_t drop;
        b2Fixture* fixture;
        b2Vec2 at;
    };

    Shore(b2World& world, float dropRadius, float dropMass) : world(world), radius(dropRadius), mass(dropMass) {}

    void hold(Liquid& liquid, float seconds);
    // What the drops touched that tell of their contacts, sensors included.
    std::vector<Touch> touches;

private:
    void hold(Liquid::Drop& drop, b2Fixture* fixture, int child, float seconds);
    void note(const Liquid::Drop& drop, b2Fixture* fixture, int child);

    b2World& world;
    const float radius, mass;
};

}  // namespace platform
