#pragma once

#include "app/ui/scene_build/scripts/shapes/rect.h"

namespace app::parts {

// A field in which things fall along its arrows.
class GravitySet : public Rect {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;
    bool isTransparentMaterial() const override { return true; }
    void onChangeTheme(const PartParams& preset) override;

protected:
    std::unique_ptr<FunctionalCollision> createFunctionalCollision(IMachine& machine) override;
};

}  // namespace app::parts
