#pragma once

#include "levels/nodes/lh_node.h"
#include "levels/nodes/lh_sprite.h"

namespace levels {

// Sprites of one sheet.
class LHBatch : public platform::Group, public LHNode {
public:
    // nullptr without a dictionary.
    static platform::Ref<LHBatch> batchWithDictionary(const std::optional<LHDictionary>& info,
                                                      LevelHavenLoader* loader = nullptr);
    LHBatch(const LHDictionary& info, LevelHavenLoader* loader);

    void addBatchChildFromDictionary(const LHDictionary& info);
    void addChild(LHSprite* sprite, int zOrder = 0) { insert(sprite); }  // on top, whatever the order

    LHSprite* spriteWithUniqueName(const std::string& name) const;
    std::vector<LHSprite*> allSprites() const;
    std::vector<LHSprite*> spritesWithTag(int tag) const;

    std::string lhImagePath;

protected:
    void onRemove() override { forget(); }
};

}  // namespace levels
