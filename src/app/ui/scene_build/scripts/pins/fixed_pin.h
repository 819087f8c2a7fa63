#pragma once

#include "app/ui/scene_build/scripts/pins/loose_joint.h"

namespace app::parts {

// Marks the part under it as fixed, for who makes courses. It joins nothing.
class FixedPin : public LooseJoint {
public:
    void start(IMachine& machine) override;
    void create(IMachine& machine) override { Base::create(machine); }

protected:
    std::optional<platform::Point> snapPointOf(const Base&) const override { return {}; }
};

}  // namespace app::parts
