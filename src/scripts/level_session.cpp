#include "scripts/level_session.h"

#include "scripts/parser.h"

namespace scripts {

using platform::Point;
using platform::Ref;
using platform::Weak;

LevelSession::LevelSession(Host& host) : host(host) {
    rootContext = platform::make<LevelContext>(*this, nullptr, nullptr);
    rootContext->game = host.game();
    rootContext->car = host.car();
    list.push_back(rootContext);
}

void LevelSession::end() {
    if (hasEnded()) return;
    for (const Weak<Vehicle>& each : vehicles)
        if (each) each->clearCollisionCallBack(this);
    std::vector<Ref<LevelContext>> all = list;
    for (auto each = all.rbegin(); each != all.rend(); ++each) (*each)->clear();
    list.clear();
    customSignal.clearAll();
    rootContext = nullptr;
}

Ref<LevelContext> LevelSession::newContext(LevelContext& parent, LevelObject* id, bool isInserted) {
    auto made = platform::make<LevelContext>(*this, isInserted ? &parent : nullptr, id);
    made->game = parent.game;
    made->car = parent.car;
    list.push_back(made);
    return made;
}

void LevelSession::remove(const LevelContext& context) {
    std::erase_if(list, [&](const Ref<LevelContext>& each) { return each == &context; });
}

void LevelSession::pause() {
    for (const Ref<LevelContext>& each : list) each->pause();
}

void LevelSession::resume() {
    for (const Ref<LevelContext>& each : list) each->resume();
}

// ---- Contacts of vehicles ----

void LevelSession::watchVehicle(Vehicle& vehicle) {
    std::erase_if(vehicles, [&](const Weak<Vehicle>& each) { return !each || each.get() == &vehicle; });
    vehicles.push_back(&vehicle);
    vehicle.addCollisionCallBack(this, [this, touching = Weak<Vehicle>(&vehicle)](Vehicle::Contact& contact) {
        vehicleTouched(*touching.get(), contact);
    });
}

void LevelSession::vehicleTouched(const Vehicle& vehicle, const Vehicle::Contact& contact) {
    auto found = collidable.find(contact.other);
    if (found == collidable.end()) return;
    Ref<LevelObject> object = found->second.get();
    ObjectNotes* kept = object ? &notes(*object) : nullptr;
    if (!kept || !kept->context || !kept->collideCount || object->view != contact.other) {
        collidable.erase(found);
        return;
    }
    auto isWaiting = [](const Ref<LevelContext>& each) {
        return each->parser && each->parser->hasCarCollisionTrigger();
    };
    if (std::ranges::none_of(list, isWaiting)) return;

    int& count = *kept->collideCount;
    if (contact.hasBegun ? count++ > 0 : count == 0 || --count > 0) return;

    const Point there = object->view->localToContent({}), car = vehicle.contentBounds().centre();
    const Side sides[] = {Side::any, there.x < car.x ? Side::right : Side::left,
                          there.y < car.y ? Side::bottom : Side::top};
    bool& once = contact.hasBegun ? kept->collidedWithCarStart : kept->collidedWithCarEnd;
    const Trigger trigger = once ? (contact.hasBegun ? Trigger::collide : Trigger::collideEnded)
                                 : (contact.hasBegun ? Trigger::repeatableCollide : Trigger::repeatableCollideEnded);
    if (std::ranges::none_of(sides, [&](Side side) { return customSignal.hasRegistered(*object, trigger, side); }))
        return;
    once = false;
    kept->context->setTimeout(20, [self = Weak<LevelSession>(this), object = Weak<LevelObject>(object), trigger,
                                     sides = std::to_array(sides)] {
        for (Side side : sides)
            if (self && object) self->customSignal.emit(*object.get(), trigger, side);
    });
}

}  // namespace scripts
