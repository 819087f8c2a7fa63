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

namespace {

constexpr PartTraits fixedSize{.tool = ToolKind::pin};
constexpr PartTraits eaterOf(const char* food) {
    return {.tool = ToolKind::pin, .hasOutline = true, .isEater = true, .food = food};
}

}  // namespace

// What decides a run, and the parts that are made of parts.
PartTable goalParts() {
    return {
        part<ComponentFromLevel>("component_from_level", "ComponentFromLevel").with({.isComponentFromLevel = true}),
        part<MarbleLancher>("marble_lancher", "MarbleLancher")
            .with({.tool = ToolKind::marbleLauncher, .isAtBottom = true, .isMarbleLancher = true}),
        part<DestinationSet>("destination_set", "DestinationSet"),
        part<ResetSet>("reset_set", "ResetSet"),
        part<GravitySet>("gravity_set", "GravitySet"),
        part<AccelerateSet>("accelerate_set", "AccelerateSet"),
        part<MonsterCircle>("monster_circle", "MonsterCircle", &monsters::circle).with(eaterOf("circle")),
        part<MonsterCircle>("monster_rect", "MonsterRect", &monsters::rect).with(eaterOf("rect")),
        part<FlowerPot>("flower_pot", "FlowerPot").with(eaterOf("water_rect")),
        part<WaterRect>("water_rect", "WaterRect"),
        part<Bomb>("bomb", "Bomb").with(fixedSize),
        part<TouchBomb>("touch_bomb", "TouchBomb").with(fixedSize),
        part<MonsterBomb>("monster_bomb", "MonsterBomb").with(fixedSize),
        part<MonsterTrap>("monster_trap", "MonsterTrap").with(fixedSize),
    };
}

}  // namespace app::parts
