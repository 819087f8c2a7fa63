#include "app/ui/scene_build/scripts/accelerate_set.h"
#include "app/ui/scene_build/scripts/destination_set.h"
#include "app/ui/scene_build/scripts/flower_pot.h"
#include "app/ui/scene_build/scripts/gravity_set.h"
#include "app/ui/scene_build/scripts/marble_lancher.h"
#include "app/ui/scene_build/scripts/monster_bomb.h"
#include "app/ui/scene_build/scripts/monster_circle.h"
#include "app/ui/scene_build/scripts/reset_set.h"
#include "app/ui/scene_build/scripts/touch_bomb.h"
#include "app/ui/scene_build/scripts/water_rect.h"

namespace app::parts {

// What decides a run, and the parts that are made of parts.
PartTable goalParts() {
    return {
        part<ComponentFromLevel>("component_from_level", "ComponentFromLevel"),
        part<MarbleLancher>("marble_lancher", "MarbleLancher"),
        part<DestinationSet>("destination_set", "DestinationSet"),
        part<ResetSet>("reset_set", "ResetSet"),
        part<GravitySet>("gravity_set", "GravitySet"),
        part<AccelerateSet>("accelerate_set", "AccelerateSet"),
        part<MonsterCircle>("monster_circle", "MonsterCircle", &monsters::circle),
        part<MonsterCircle>("monster_rect", "MonsterRect", &monsters::rect),
        part<FlowerPot>("flower_pot", "FlowerPot"),
        part<WaterRect>("water_rect", "WaterRect"),
        part<Bomb>("bomb", "Bomb"),
        part<TouchBomb>("touch_bomb", "TouchBomb"),
        part<MonsterBomb>("monster_bomb", "MonsterBomb"),
        part<MonsterTrap>("monster_trap", "MonsterTrap"),
    };
}

}  // namespace app::parts
