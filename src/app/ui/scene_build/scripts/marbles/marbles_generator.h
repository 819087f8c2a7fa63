#pragma once

#include "app/ui/scene_build/scripts/base.h"

namespace app::parts {

// Shows its level file and is solid. Older machines may hold one.
class MarblesGenerator : public Base {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override {
        Base::initialize(info, options);
        if (GodotSprite* found = sprite("body")) body = found->view;
    }
};

}  // namespace app::parts
