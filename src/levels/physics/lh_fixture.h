#pragma once

#include <string>
#include <vector>

#include "levels/files/lh_object.h"
#include "platform/physics/physics.h"

namespace levels {

// Material and filter, which several kinds of nodes write in the same way.
platform::Fixture materialFromDictionary(const LHDictionary& info);

// "Type" of a node's physics: none for the one that gives it no body.
platform::BodyType bodyTypeFromDictionary(const LHDictionary& info);

// One shape as the editor knows it. To the physics it may be several.
class LHFixture {
public:
    // Appends what it makes of the dictionary to the elements of a body, in the scale of the sprite.
    static LHFixture fixtureWithDictionary(const LHDictionary& info, double xScale, double yScale,
                                           std::vector<platform::Fixture>& elements);

    std::string lhFixtureName;
    int lhFixtureID = 0;
    int minFixtureIdForThisObject = 1, maxFixtureIdForThisObject = 1;  // among the body's elements, from 1
    std::vector<platform::Fixture> fixtureShape;
};

}  // namespace levels
