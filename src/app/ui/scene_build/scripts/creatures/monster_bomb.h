#pragma once

#include "app/ui/scene_build/scripts/creatures/monster_trap.h"

namespace app::parts {

// Blows up together with the first marble that touches it.
class MonsterBomb : public MonsterTrap {
public:
    void stop(bool noDetector = false) override;

protected:
    void onInit() override;
    void collision(const platform::CollisionEvent& event) override;
};

}  // namespace app::parts
