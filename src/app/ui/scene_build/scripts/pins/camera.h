#pragma once

#include "app/ui/scene_build/scripts/pins/loose_joint.h"

namespace app::parts {

// The view follows the part under it.
class Camera : public LooseJoint {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;
    void create(IMachine& machine) override;
};

}  // namespace app::parts
