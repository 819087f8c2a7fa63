#pragma once

#include "app/lib/skel_helper/skel_animation.h"
#include "levels/load_level.h"
#include "lib/game/action/action_manager.h"
#include "lib/game/statemachine/base_statemachine.h"
#include "scripts/games/game_context.h"

namespace scripts {

// Somebody in a game: what he does waits in a queue, and what he is like is a state. Both end with destroyRole().
class GameRole : public platform::Object {
public:
    GameRole(GameContext& context, platform::DisplayObject* view) : ctx(context), view(view) {}
    ~GameRole() override { destroyRole(); }

    GameContext& ctx;
    const platform::Ref<platform::DisplayObject> view;
    std::unique_ptr<lib::ActionManager> actionMgr = std::make_unique<lib::ActionManager>();
    platform::Ref<lib::StateMachine> fsm = platform::make<lib::StateMachine>();

    // Each action is made for one run, with what it needs to know. `high` is what the running one hears when it is
    // asked to give way. A name that nobody registered throws.
    using ActionFactory = std::function<std::unique_ptr<lib::Action>(GameRole& role, const std::any& params)>;
    void registerAction(const std::string& name, ActionFactory factory);
    void addAction(const std::string& name, const std::any& params = {}, const std::string& high = "");

    void registerState(std::unique_ptr<lib::BaseState> state);
    void addStateEvents(const std::vector<lib::StateMachine::Event>& events);
    void doStateEvent(const std::string& event, std::any arguments = {});  // when it applies

    void destroyRole();
};

// A state that knows whose it is, from its registration on.
class RoleState : public lib::BaseState {
public:
    using lib::BaseState::BaseState;
    GameRole* role = nullptr;
};

// What roles are made of.
platform::Ref<app::SkelAnimation> createdSkelObject(platform::Group* parent, const std::string& name,
                                                    const app::SkelAnimation::Options& options = {});
// With bodies and joints.
platform::Ref<levels::LevelHavenLevel> loadLevel(const std::string& levelsFolder, const std::string& name);

}  // namespace scripts
