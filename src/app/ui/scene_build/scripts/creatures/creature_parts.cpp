#include "app/ui/scene_build/scripts/creatures/bomb.h"
#include "app/ui/scene_build/scripts/creatures/flower_pot.h"
#include "app/ui/scene_build/scripts/creatures/monster_bomb.h"
#include "app/ui/scene_build/scripts/creatures/monster_circle.h"
#include "app/ui/scene_build/scripts/creatures/monster_trap.h"
#include "app/ui/scene_build/scripts/creatures/touch_bomb.h"

namespace app::parts {

namespace {

constexpr PartTraits fixedSize{.tool = ToolKind::pin};
constexpr PartTraits eaterOf(const char* food) {
    return {.tool = ToolKind::pin, .hasOutline = true, .isEater = true, .food = food};
}

}  // namespace

// What eats, drinks or explodes.
PartTable creatureParts() {
    return {
        part<MonsterCircle>("monster_circle", "MonsterCircle", &monsters::circle).with(eaterOf("circle")),
        part<MonsterCircle>("monster_rect", "MonsterRect", &monsters::rect).with(eaterOf("rect")),
        part<FlowerPot>("flower_pot", "FlowerPot").with(eaterOf("water_rect")),
        part<Bomb>("bomb", "Bomb").with(fixedSize),
        part<TouchBomb>("touch_bomb", "TouchBomb").with(fixedSize),
        part<MonsterBomb>("monster_bomb", "MonsterBomb").with(fixedSize),
        part<MonsterTrap>("monster_trap", "MonsterTrap").with(fixedSize),
    };
}

}  // namespace app::parts
