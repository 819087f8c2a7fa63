#include "app/ui/scene_build/scripts/creatures/monster_bomb.h"

#include "app/ui/scene_build/scripts/level_objects.h"
#include "app/ui/scene_build/scripts/marbles/marble_fate.h"

namespace app::parts {

void MonsterBomb::onInit() {
    auto& group = need<platform::Group>(sprite("body"), "body");
    body = &group;
    monsterSkel.createSkel(group, "monster_bomb", 0.17621);
    monsterSkel.play(1, "anim_blink");
}

void MonsterBomb::collision(const platform::CollisionEvent& event) {
    Base* marble = marbleOf(event);
    if (!marble) return;
    body->body()->setSensor(true);
    explode();
    monsterSkel.freeze();
    kill(*event.other, *marble, nullptr);
    takeOut(*body, *this, *mgr);
}

void MonsterBomb::stop(bool noDetector) {
    MonsterTrap::stop(noDetector);
    monsterSkel.wake();
}

}  // namespace app::parts
