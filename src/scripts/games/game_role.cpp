#include "scripts/games/game_role.h"

namespace scripts {

using platform::Ref;

void GameRole::registerAction(const std::string& name, ActionFactory factory) {
    if (!actionMgr) return;
    actionMgr->registerAction(name, [this, factory = std::move(factory)](const std::any& params) {
        return factory(*this, params);
    });
}

void GameRole::addAction(const std::string& name, const std::any& params, const std::string& high) {
    if (actionMgr) actionMgr->setNextAction(name, high, params);
}

void GameRole::registerState(std::unique_ptr<lib::BaseState> state) {
    if (auto* own = dynamic_cast<RoleState*>(state.get())) own->role = this;
    if (fsm) fsm->registerStateObject(std::move(state));
}

void GameRole::addStateEvents(const std::vector<lib::StateMachine::Event>& events) {
    for (const lib::StateMachine::Event& event : events)
        if (fsm) fsm->addEvent(event.name, event.from, event.to);
}

void GameRole::doStateEvent(const std::string& event, std::any arguments) {
    if (fsm) fsm->doEvent(event, std::move(arguments));
}

void GameRole::destroyRole() {
    actionMgr = nullptr;
    if (Ref<lib::StateMachine> machine = std::exchange(fsm, nullptr)) machine->removeSelf();
}

Ref<app::SkelAnimation> createdSkelObject(platform::Group* parent, const std::string& name,
                                          const app::SkelAnimation::Options& options) {
    Ref<app::SkelAnimation> made = app::SkelAnimation::create(name, options);
    parent->insert(made);
    return made;
}

Ref<levels::LevelHavenLevel> loadLevel(const std::string& levelsFolder, const std::string& name) {
    levels::load_level::setLevelPath(levelsFolder);
    return levels::load_level::loadLevel(name, {.isPhysics = true});
}

}  // namespace scripts
