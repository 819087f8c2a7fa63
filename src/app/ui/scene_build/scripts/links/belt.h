#pragma once

#include "app/ui/scene_build/scripts/links/fake_links.h"
#include "app/ui/scene_build/scripts/links/running_links.h"
#include "lib/physics/belt_outline.h"

namespace app::parts {

// What a belt is made of: copies of one object of the part's level file, in the part's material.
struct BeltTextures {
    BeltTextures(const GodotSprite& texture, const PartParams& material);
    LinkTexture link, roller;
    double arcLength() const { return link.wh.x; }  // natural length of a link
};

// A belt while its machine is edited.
class FakeBelt : public BaseFakeBelt {
public:
    FakeBelt(platform::Group* parent, const BeltTextures& textures, const BeltKind& kind);
    void update(const lib::Capsule& capsule, const BeltKind& kind);
};

// A belt during a run. Nothing drives or holds it but what it touches and what is pinned onto it.
class PhysicBelt : public BasePhysicBelt {
public:
    PhysicBelt(Base& part, const lib::Capsule& capsule, const BeltTextures& textures, const BeltKind& kind);
};

}  // namespace app::parts
