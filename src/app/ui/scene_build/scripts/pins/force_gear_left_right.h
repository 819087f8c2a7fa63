#pragma once

#include "app/ui/scene_build/scripts/pins/gear.h"

namespace app::parts {

// A gear whose motor swings it a quarter turn to either side.
class ForceGearLeftRight : public Gear {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;
    void create(IMachine& machine) override;
    void tick(double ms) override;

private:
    double holdOff = 0;  // ms
};

}  // namespace app::parts
