#pragma once

#include "app/ui/scene_build/scripts/base.h"

namespace app::parts {

// A block that becomes water when the machine runs.
class WaterRect : public Base {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;

    void start(IMachine& machine) override;
    void createParticleGroup(IMachine& machine) override;
    void stop(bool noDetector = false) override;
};

}  // namespace app::parts
