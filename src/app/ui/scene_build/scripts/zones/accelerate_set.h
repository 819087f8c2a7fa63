#pragma once

#include "app/ui/scene_build/scripts/base.h"

namespace app::parts {

// Shoots what enters it off along its arrows.
class AccelerateSet : public Base {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;
    platform::Point getWH() const override;
    ToolMode getToolModeInfo() const override { return {.isGridMode = true}; }
    void changeTheme(const Theme& theme) override;

protected:
    std::unique_ptr<FunctionalCollision> createFunctionalCollision(IMachine& machine) override;
};

}  // namespace app::parts
