#pragma once

#include "lib/game/signal.h"
#include "lib/physics/physic_mtouch_dragger.h"
#include "lib/system/timer_manager.h"
#include "lib/system/transition_manager.h"
#include "scripts/host/host.h"
#include "scripts/kept.h"
#include "scripts/triggers.h"

namespace scripts {

class LevelSession;
class Parser;

// Where the scripts of one level run. It owns what they make: timers, watches, joints, effects, mini games. All of it
// ends with the context, whatever it is in the middle of; from then on nothing lasting can be made in it.
//
// Contexts are made by LevelSession::newContext.
class LevelContext : public platform::Object {
public:
    LevelContext(LevelSession& session, LevelContext* surroundings, LevelObject* id);

    LevelSession& session() const { return *owner; }
    Host& host() const;
    TriggerSignals& customSignal() const;  // one for all contexts
    LevelContext& root() const;
    LevelContext* parent() const;  // the one before this in the session's order, and the one after
    LevelContext* next() const;

    const platform::Weak<LevelObject> id;  // whose action made the context; a script finds the context by its name
    platform::Weak<Vehicle> car;           // what the player drives here
    platform::Weak<Game> game;
    platform::Ref<Parser> parser;          // none once the level is gone
    platform::Ref<Level> currentLoader;    // the level that was loaded for this context
    std::vector<platform::Ref<Level>> pieces;  // what its scripts have inserted

    // ---- What its scripts keep here ----

    // Into one of the registries here. Where the context has ended, what was made ends at once.
    void keep(Registry& registry, platform::Ref<Kept> made, std::string key = "");
    void keep(std::vector<platform::Ref<Game>>& games, platform::Ref<Game> made);

    Properties variables;
    Registry physicsJoints, skelObjects, enterFrames, allWater, weather, npcs, particles, physicsParticles;
    std::vector<platform::Ref<Game>> miniGames, insertedGames;
    struct Counting {
        platform::Ref<LevelObject> object;
        WatchRef check;
    };
    std::vector<Counting> counters;  // objects that wait for a count
    std::unique_ptr<lib::PhysicMTouchDragger> mdragger;
    lib::SignalRegistry actionSignal;
    lib::TransitionManager transMgr;

    // ---- Waiting. All of it ends with the context ----

    platform::TimerRef setTimeout(double ms, std::function<void()> call);
    platform::TimerRef setInterval(double ms, std::function<void()> call, int iterations = -1);
    WatchRef everyFrame(std::function<void()> call);
    // Tells when the two begin to touch and when they have let go of each other, however many fixtures they have.
    WatchRef onContact(platform::DisplayObject* object, platform::DisplayObject* other,
                       std::function<void(bool hasBegun)> call);
    // Any other listening: `end` stops it.
    WatchRef watch(std::function<void()> end);

    // ---- The end ----

    // Takes bodies and joints out of the level, so that the next one can be loaded over it.
    void onClearBefore();
    // Removes the level, with all that was inserted into it, and takes the contexts out of the session. The root stays,
    // empty: through it later levels reach the game.
    void clear();

    void end();         // this context alone
    void removeMade();  // what scripts made, but not the level
    void pause();
    void resume();

private:
    LevelContext& levelOwner();
    std::vector<platform::Ref<LevelContext>> wholeLevel();
    std::vector<platform::Ref<Level>> allLevels() const;
    void standStill(bool value);
    void removeLevels();

    platform::Ref<LevelSession> owner;
    platform::Weak<LevelContext> surroundings;  // the context into whose level this one's was inserted
    lib::TimerManager timerMgr;
    Registry watches;
    bool isPaused = false;
};

}  // namespace scripts
