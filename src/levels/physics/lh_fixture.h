#pragma once

#include <string>
#include <vector>

#include "levels/files/lh_object.h"
#include "platform/physics/physics.h"

namespace levels {

// The filter and material that several kinds of nodes write in the same way. Categories, masks and groups as they are.
platform::Fixture materialFromDictionary(const LHDictionary& info);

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
