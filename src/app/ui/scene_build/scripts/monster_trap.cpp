#include "app/ui/scene_build/scripts/monster_trap.h"

#include "app/ui/scene_build/scripts/level_objects.h"
#include "app/ui/scene_build/scripts/marble_fate.h"

namespace app::parts {

using platform::CollisionEvent;
using platform::DisplayObject;

void MonsterTrap::onInit() {
    auto& group = need<platform::Group>(sprite("body"), "body");
    body = &group;
    canBodyTypeChanged = true;
    creature.create(group, "monster_trap", 0.2);
    creature.play(1, "anim_blink");
}

bool MonsterTrap::contains(double x, double y) const {
    const platform::Point p = contentToLocal({x, y}), size = getWH();
    return std::abs(p.x) <= size.x / 2 && std::abs(p.y) <= size.y / 2;
}

ContactCounts& MonsterTrap::collisionDict() {
    static ContactCounts killed;
    return killed;
}

Base* MonsterTrap::marbleOf(const CollisionEvent& event) {
    if (!event.hasBegun || collisionDict().count(event.other) > 0 || app::collisionDict().count(event.other) > 0)
        return nullptr;
    Base* part = partOf(event.other);
    return part && part->isMarble && part->triggerFilter ? part : nullptr;
}

void MonsterTrap::kill(DisplayObject& struck, Base& marble, lib::TimerManager* timers) {
    collisionDict().set(&struck, 1);
    app::collisionDict().set(&struck, 1);
    vanish(struck, marble, *machine);
    machine->updateFailboard(&marble, body, timers);
    destroy(struck, marble);
}

void MonsterTrap::collision(const CollisionEvent& event) {
    Base* marble = marbleOf(event);
    if (!marble) return;
    creature.eat();
    event.other->body()->setSensor(true);
    kill(*event.other, *marble, &timerMgr);
}

void MonsterTrap::stop(bool noDetector) {
    Bomb::stop(noDetector);
    creature.stopEating();
}

}  // namespace app::parts
