#pragma once

#include <box2d/box2d.h>

#include <vector>

#include "platform/physics/physics.h"

namespace platform {

// Where many bodies of many pieces begin in one another, each piece would meet those of all the others: twenty rings on
// one spot would take far too long a step. They could only jam, so they pass through each other, until they have come
// apart.
class Crowds : public b2ContactFilter {
public:
    explicit Crowds(const std::vector<Body*>& bodies) : bodies(bodies) {}
    bool ShouldCollide(b2Fixture* a, b2Fixture* b) override;
    void startStep() { ++step; }

    // What is known of a body.
    struct Place {
        float reach = 0;  // from its middle to its nearer sides; 0: it has one piece, and is never in a crowd
        bool isCrowded = false;
        int knownAt = 0;  // the step; 0: nobody has asked yet
    };
    static Place placeOf(b2Body* body);

private:
    bool isCrowded(Body::State& body);
    const std::vector<Body*>& bodies;
    int step = 0;
};

}  // namespace platform
