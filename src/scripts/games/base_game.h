#pragma once

#include <any>
#include <memory>

#include "app/lib/scene_helper.h"
#include "scripts/games/game_context.h"

namespace scripts {

class GameRole;

// A game of its own within a screen. It stands still while the program is in the background. Its sounds are those of
// the list whose names begin with its own; they are loaded for as long as it lasts.
//
// made -> create -> start -> any number of pause and resume -> exit
class BaseGame : public platform::Object {
public:
    struct Info {
        std::string name;
    };
    BaseGame(app::MyScene* scene, platform::Group* view, Info info);
    ~BaseGame() override;

    app::MyScene* const scene;
    const platform::Ref<platform::Group> view;
    const Info info;
    std::vector<platform::Ref<GameRole>> roles;
    std::unique_ptr<GameContext> context;  // none after the exit

    void create();
    void start();
    void pause();
    void resume();
    void reset() { onReset(); }
    void exit();

    void onSystemSuspend();
    void onSystemResume();  // only when it was the program that paused it
    void addSystemEvent();
    void removeSystemEvent();

    bool hasRole() const { return !roles.empty(); }
    bool isPaused() const { return paused; }

protected:
    virtual void onCreate() {}
    virtual void onStart() {}
    virtual void onRoleCreated(GameRole& role) {}
    virtual void onPause() {}
    virtual void onResume() {}
    virtual void onReset() {}
    virtual void onExit() {}

private:
    bool paused = false, pausedBySystem = false;
};

// Games by name. createGame ends the music of the screens and answers the game, created but not started; nullptr when
// no game has that name. What `extra` is, is the game's affair.
using GameFactory = std::function<platform::Ref<BaseGame>(app::MyScene* scene, platform::Group* view,
                                                          const BaseGame::Info& info, const std::any& extra)>;
void defineGame(const std::string& name, GameFactory factory);
platform::Ref<BaseGame> createGame(app::MyScene* scene, platform::Group* view, const BaseGame::Info& info,
                                   const std::any& extra = {});

}  // namespace scripts
