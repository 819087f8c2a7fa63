#pragma once

#include "levels/nodes/lh_sprite.h"

namespace levels {

// What a sprite shows, put together from its dictionary and its sheet's document.
struct LHSprite::Look {
    platform::Ref<platform::Texture> sheet;
    std::vector<platform::Frame> frames;
    std::vector<Sequence> sequences;
    std::vector<platform::Ref<LHAnimationNode>> animations;  // the main one is the last
    bool isPlaceholder = false;                              // stands in for a picture that is captured elsewhere

    static std::optional<Look> createAnimatedSpriteFromDictioary(const LHDictionary& info);
    static std::optional<Look> createSingleSpriteFromTextureDictionary(const LHDictionary& info);
};

}  // namespace levels
