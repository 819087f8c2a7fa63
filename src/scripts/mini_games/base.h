#pragma once

#include "scripts/level_context.h"

namespace scripts {

// What a mini game is made of.
struct MiniGameParts {
    std::vector<platform::Ref<LevelObject>> objects;  // those of its level that have an `ext_id`
    platform::Ref<LevelObject> gameEndObject;         // the one with the `ext_id` "MINI_GAME_END"
    Properties extension;                             // its settings, from the level's script
};

// A small task within a level: it plays with the level's objects, and tells what happens by running their
// "onPlayerTrigger" scripts. Scripts start and stop it, once or often.
//
// A game sets itself up in init() and replaces start(), stop() and what else it needs.
class MiniGameBase : public Game {
public:
    MiniGameBase(Level* loader, LevelContext& context);
    virtual void init(const MiniGameParts& parts) {}  // one that throws leaves nothing behind

    LevelContext& context() const { return *ctx; }
    lib::TimerManager timerMgr;      // for everything that the game, its controller and its pieces wait for
    lib::TransitionManager transMgr;
    platform::Ref<platform::Group> view;  // above the level; what the player drags and presses goes here
    platform::Ref<LevelObject> gameEndObject;  // whose script runs when the game is over; may be missing
    bool isStopped = false;

    void stop() override { isStopped = true; }
    void pause() override;
    void resume() override;
    // Ends all waiting, and forgets the variables of the level that are named here ("$start_move").
    void clear(const std::vector<std::string>& names = {});
    // Runs the script that an object has for this. The one for "onPlayerTrigger" reports a step or the end.
    virtual void playerTrigger(LevelObject* object, Trigger trigger = Trigger::playerTrigger);
    void setCarControllable(bool value) override;
    void removeSelf() override;

protected:
    virtual void onRemove() {}  // releases what the game has made

private:
    platform::Ref<LevelContext> ctx;
    bool isRemoved = false;
};

// The first game object whose `ext_id` is this; nullptr when there is none.
LevelObject* gameObject(const MiniGameParts& parts, const std::string& extId);

// By the name that a level gives (see games.cpp). A name that is not known throws a ScriptError.
platform::Ref<MiniGameBase> newMiniGame(const std::string& script, Level* loader, LevelContext& context,
                                        MiniGameParts parts);

}  // namespace scripts
