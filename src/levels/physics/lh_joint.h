#pragma once

#include <optional>
#include <string>

#include "levels/files/lh_object.h"
#include "platform/physics/physics.h"

namespace levels {

class LevelHavenLoader;
class LHSprite;

// A joint of a level file between two of its sprites. The record stays when no joint could be made.
class LHJoint : public platform::Object {
public:
    // nullptr without a dictionary.
    static platform::Ref<LHJoint> jointWithDictionary(const std::optional<LHDictionary>& info,
                                                      LevelHavenLoader* loader);
    void createJointFromDictionary(const LHDictionary& info);
    void removeSelf();  // a second time does nothing

    platform::Joint* getPhysicsJoint() const { return physicsJoint.get(); }

    platform::Ref<platform::Joint> physicsJoint;
    LevelHavenLoader* lhParentLoader = nullptr;
    std::string lhUniqueName;
    int lhTag = 0;
    platform::Weak<LHSprite> lhSpriteA, lhSpriteB;
    std::string lhJointType = "distance";
};

}  // namespace levels
