#pragma once

#include "lib/game/signal.h"
#include "scripts/kept.h"
#include "scripts/level.h"

namespace scripts {

class LevelContext;
class Vehicle;

// A game that scripts can address: the host's own, or a mini game within a level. Each has named signals of its own.
class Game : public Kept {
public:
    using Handler = std::function<void(const Properties&)>;

    std::string name;
    std::string SIG_DEFAULT;  // the signal that is meant when a script names none
    platform::Weak<Level> id;  // the level whose objects it plays with
    std::string triggerID;
    bool gameFinished = false, touchable = false;

    virtual void start() {}
    virtual void stop() {}
    virtual void show() {}
    virtual void hide() {}
    virtual void pause() {}  // with the level that it belongs to
    virtual void resume() {}
    virtual void setCarControllable(bool value) {}
    virtual void onClearBefore() {}  // its level is about to be cleared
    virtual void getin(LevelContext& root, Vehicle* car) {}
    virtual void getout(LevelContext& root, Vehicle* car) {}
    void removeSelf() override { sigClearAll(); }

    // What a level may name as "game:<operation>". Nothing for a name that the game does not know.
    virtual Handler operation(const std::string& name);

    void sigEmit(const std::string& name, const Properties& payload = {});  // what it leads to may end the game
    lib::SignalRegistry::Id sigRegister(const std::string& name, Handler handler);
    lib::SignalRegistry::Id sigRegisterOnce(const std::string& name, Handler handler);
    void sigRemove(const std::string& name, lib::SignalRegistry::Id handler) { signals.remove(name, handler); }
    void sigClear(const std::string& name) { signals.clear(name); }
    void sigClearAll() { signals.clearAll(); }

private:
    lib::SignalRegistry signals;
};

}  // namespace scripts
