#pragma once

#include "app/ui/scene_build/scripts/gear.h"

namespace app::parts {

// A gear whose motor swings it a quarter turn to either side.
class ForceGearLeftRight : public Gear {
public:
    void initialize(const PartRecord& info, const PartOptions& options) override;
    void create(IMachine& machine) override;
    void stop(bool noDetector = false) override;

private:
    void enterFrame();
    int holdOff = 0;  // ticks in which it may leave the end of its swing before it can turn back again
};

}  // namespace app::parts
