#pragma once

#include "app/ui/scene_build/scripts/pictures/skin.h"

namespace app::parts {

// A skin of cut pieces of paper. Its record carries the pieces as "skinData".
class PolySkin : public Skin {
public:
    void onSystemResume() override;

protected:
    std::unique_ptr<SkinPicture> createPicture(GodotSprite& view) override;
};

}  // namespace app::parts
