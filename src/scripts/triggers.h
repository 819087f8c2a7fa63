#pragma once

#include <functional>
#include <vector>

#include "scripts/level.h"

namespace scripts {

// What can happen to an object that its level has written a script for.
enum class Trigger {
    tag, load,
    collide, collideEnded, repeatableCollide, repeatableCollideEnded,  // with the player's vehicle
    collideWithBegan, collideWithEnded, repeatableCollideWithBegan, repeatableCollideWithEnded,  // with another object
    touch, buttonPress, buttonRelease,
    playerTrigger,  // told by a mini game or controller
    camera,
    counter, repeatableCounter,
    placeDoodle, doodleComplete,
};
// The side of the object on which the vehicle touches it.
enum class Side { any, left, right, top, bottom };

// Who waits for what, over all levels of a game. A handler belongs to the context that registered it and goes with it.
class TriggerSignals {
public:
    using Handler = std::function<void(LevelObject&)>;

    void registerHandler(const LevelContext& owner, const LevelObject& object, Trigger trigger, Handler handler,
                         Side side = Side::any);
    void emit(LevelObject& object, Trigger trigger, Side side = Side::any);  // one that throws ends alone
    bool hasRegistered(const LevelObject& object, Trigger trigger, Side side = Side::any) const;

    void clear(const LevelObject& object, Trigger trigger);  // of all sides
    void clear(const LevelObject& object);
    void clear(const LevelContext& owner);
    void clearAll() { handlers.clear(); }

private:
    struct Entry {
        const LevelContext* owner;
        Trigger trigger;
        Side side;
        std::shared_ptr<Handler> handler;
    };
    std::map<std::string, std::vector<Entry>> handlers;  // by the object's identity
};

}  // namespace scripts
