#pragma once

#include <unordered_map>

#include "scripts/level_context.h"

namespace scripts {

// One game with scripted levels. It holds the host's services, which no level clears, and the contexts in the order in
// which they were made.
//
//     auto session = platform::make<LevelSession>(host);
//     session->root().parser->parseAndRegister(level->loadedSprites);
//     ...
//     scripts::runActions(*session->contexts().back(), "load,name=forest", object);  // the next level, by hand
//     ...
//     session->end();  // whoever made it has to end it
class LevelSession : public platform::Object {
public:
    explicit LevelSession(Host& host);
    void end();
    bool hasEnded() const { return !rootContext; }

    Host& host;
    TriggerSignals customSignal;
    platform::Weak<LevelContext> seat;  // in whose vehicle the player sits, if it is not the game's own

    LevelContext& root() const { return *rootContext; }
    const std::vector<platform::Ref<LevelContext>>& contexts() const { return list; }

    // At the end of the order. An inserted one belongs to the level of its parent and ends with that. Games and vehicle
    // are the parent's until somebody sets others.
    platform::Ref<LevelContext> newContext(LevelContext& parent, LevelObject* id, bool isInserted);
    void remove(const LevelContext& context);

    // Scripts rest while the game is paused, and so does what runs along the paths of their levels. The host pauses the
    // physics, too: what a script moves would else run past its goal.
    void pause();
    void resume();

    // Contacts of a vehicle with objects that wait for them (see Parser).
    void watchVehicle(Vehicle& vehicle);
    void waitForVehicle(LevelObject& object) { collidable[object.view.get()] = &object; }

private:
    void vehicleTouched(const Vehicle& vehicle, const Vehicle::Contact& contact);

    std::vector<platform::Ref<LevelContext>> list;
    platform::Ref<LevelContext> rootContext;
    std::vector<platform::Weak<Vehicle>> vehicles;
    std::unordered_map<const platform::DisplayObject*, platform::Weak<LevelObject>> collidable;
};

}  // namespace scripts
