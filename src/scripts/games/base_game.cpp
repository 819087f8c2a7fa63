#include "scripts/games/base_game.h"

#include "app/setting/sound_list.h"
#include "lib/graphics/display_ext.h"
#include "scripts/games/game_role.h"

namespace scripts {

using platform::SystemEvent;

BaseGame::BaseGame(app::MyScene* scene, platform::Group* view, Info info)
    : scene(scene), view(view), info(std::move(info)), context(std::make_unique<GameContext>()) {
    app::soundLoader().dynamicLoadSounds(this->info.name);
}

BaseGame::~BaseGame() { removeSystemEvent(); }

void BaseGame::create() {
    onCreate();
    context->onCreate();
}

void BaseGame::start() {
    onStart();
    context->onStart();
    addSystemEvent();
}

void BaseGame::pause() {
    if (!context) return;
    paused = true;
    pausedBySystem = false;
    context->onPause();
    onPause();
    app::soundLoader().pauseDynamicSounds(info.name);
}

void BaseGame::resume() {
    if (!context) return;
    paused = pausedBySystem = false;
    context->onResume();
    onResume();
    app::soundLoader().resumeDynamicSounds(info.name);
}

void BaseGame::onSystemSuspend() {
    if (!context) return;
    context->onSuspend();
    if (paused) return;  // the player has paused it: it stays so
    pause();
    pausedBySystem = true;
}

void BaseGame::onSystemResume() {
    if (pausedBySystem) resume();
}

void BaseGame::addSystemEvent() {
    platform::programEvents().listen<SystemEvent>(this, [this](SystemEvent& event) {
        if (event.type == SystemEvent::Type::suspend) onSystemSuspend();
        if (event.type == SystemEvent::Type::resume) onSystemResume();
    });
}

void BaseGame::removeSystemEvent() { platform::programEvents().unlisten<SystemEvent>(this); }

void BaseGame::exit() {
    if (!context) return;
    platform::Ref<BaseGame> kept(this);
    if (view) lib::removeAllEvent(view);
    context->onExit();
    onExit();
    removeSystemEvent();
    context = nullptr;
    app::soundLoader().removeDynamicSounds(info.name);
}

// ---- By name ----

namespace {

std::map<std::string, GameFactory>& games() {
    static std::map<std::string, GameFactory> all;
    return all;
}

}  // namespace

void defineGame(const std::string& name, GameFactory factory) { games()[name] = std::move(factory); }

platform::Ref<BaseGame> createGame(app::MyScene* scene, platform::Group* view, const BaseGame::Info& info,
                                   const std::any& extra) {
    app::SoundManager().stopCommonBg();
    auto found = games().find(info.name);
    if (found == games().end()) return nullptr;
    platform::Ref<BaseGame> game = found->second(scene, view, info, extra);
    game->create();
    return game;
}

}  // namespace scripts
