#pragma once

#include "app/ui/scene_build/scripts/loose_joint.h"

namespace app::parts {

// Marks the part under it as fixed, for who makes courses. It joins nothing.
class FixedPin : public LooseJoint {
public:
    void start(IMachine& machine) override;
    void create(IMachine& machine) override { Base::create(machine); }

protected:
    void centredOn(const Base* part) override {}
};

}  // namespace app::parts
