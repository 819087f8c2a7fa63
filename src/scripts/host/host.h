#pragma once

#include "app/lib/skel_helper/skel_animation.h"
#include "levels/loader_manager.h"
#include "scripts/game.h"
#include "scripts/host/game_camera.h"
#include "scripts/host/game_sounds.h"
#include "scripts/host/vehicle.h"

// The game that runs scripted levels: its vehicle, camera, sounds and screen. It is made elsewhere; this is all that
// levels ask of it.
namespace scripts {

class Action;
struct NpcOptions;

// A character that takes the place of a level object.
class SkelRole : public platform::Group {
public:
    platform::Ref<app::SkelAnimation> skel;
    struct Play {
        bool loops = true;
        int trackIndex = 0;
        std::function<void()> onComplete;
    };
    virtual app::SkelAnimation::TrackEntryRef playAnim(const std::string& name, Play options) = 0;
};

// The game in which the levels lie.
class RootGame : public Game {
public:
    virtual void finish() = 0;  // of its screen
    virtual void beforeGetin(LevelContext& context) {}
    virtual void afterGetin(LevelContext& context) {}
    virtual void beforeGetout(LevelContext& context) {}
    virtual void afterGetout(LevelContext& context) {}
};

// Boxes for the body of a character that code hands over, in its skeleton's coordinates.
struct RoleGrids : platform::Object {
    std::vector<platform::Fixture::Box> boxes;
};

// A screen in which the player cuts something out.
class CuttingScene : public platform::Group {
public:
    std::function<void(platform::DisplayObject* cutOff)> onComplete;
    std::function<void()> onCancel;
    virtual void clearSelf() = 0;
};

class DrawLayer : public platform::Group {
public:
    virtual void hide() = 0;
    virtual void show(double ms) = 0;
    virtual void start() = 0;
};

// What an object does by a script of the program's own.
class ScriptObject : public platform::Object {
public:
    virtual void run() = 0;
};

class Host {
public:
    virtual ~Host() = default;

    virtual RootGame* game() = 0;
    virtual Vehicle* car() = 0;        // nullptr in a level without one
    virtual GameCamera* camera() = 0;  // likewise
    virtual GameSounds& sndMgr() = 0;
    virtual levels::LoaderManager* levelLoader() = 0;  // nullptr: nothing can be loaded
    virtual bool hasPhysics() = 0;            // whether levels get bodies and joints

    struct Ui {
        platform::Ref<platform::Group> view, status, miniGameGroup, drawLayerGroup;
        std::vector<platform::Ref<DrawLayer>> drawLayers = {};
    };
    virtual Ui& ui() = 0;
    virtual platform::DisplayObject* cloudLayer() { return nullptr; }  // of the background

    // Things that only some levels ask for; nullptr when the host has no such thing.
    virtual platform::Ref<NpcVehicle> newCar(const NpcOptions& options) { return nullptr; }
    virtual platform::Ref<NpcVehicle> newTrain(const NpcOptions& options) { return nullptr; }
    virtual platform::Ref<SkelRole> newRole(LevelContext& context, const std::string& name,
                                            const app::SkelAnimation::MixExceptions& exceptions) {
        return nullptr;
    }
    virtual platform::Ref<CuttingScene> newCuttingScene(LevelContext& context, const std::string& type,
                                                        const std::string& coursePath, const std::string& dataPath) {
        return nullptr;
    }
    virtual platform::Ref<DrawLayer> newDrawLayer(LevelContext& context, const std::string& name, LevelObject& object) {
        return nullptr;
    }
    virtual platform::Ref<ScriptObject> newScript(const std::string& name, LevelContext& context, Action& action) {
        return nullptr;
    }
};

}  // namespace scripts
