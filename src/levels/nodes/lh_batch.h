/*
 * Declares a group whose sprites are made from a dictionary and can be looked up by name or tag.
 */
#pragma once

#include "levels/nodes/lh_group.h"
#include "levels/nodes/lh_sprite.h"

namespace levels {

// Sprites of one sheet.
class LHBatch : public LHGroup {
public:
    // nullptr without a dictionary.
    static platform::Ref<LHBatch> batchWithDictionary(const std::optional<LHDictionary>& info,
                                                      LevelHavenLoader* loader = nullptr);
    LHBatch(const LHDictionary& info, LevelHavenLoader* loader);

    // Takes only sprites; with dynamic loading the child is queued and cannot be found here yet.
    void addBatchChildFromDictionary(const LHDictionary& info);

    LHSprite* spriteWithUniqueName(const std::string& name) const;
    // Built anew on each call, in the order of adding.
    std::vector<LHSprite*> allSprites() const { return direct<LHSprite>(); }
    std::vector<LHSprite*> spritesWithTag(int tag) const;

    std::string lhImagePath;
};

}  // namespace levels
