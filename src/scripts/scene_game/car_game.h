#pragma once

#include "platform/files/json.h"
#include "platform/input/touch.h"
#include "scripts/host/host.h"

namespace scripts {

class SceneGame;

// A level of the car game, as its screen sees it. Its finish() is the screen's.
class CarGame : public RootGame {
public:
    virtual void create() = 0;
    virtual void startTracking() = 0;  // the camera follows the car from now on
    virtual void pause() = 0;
    virtual void resume() = 0;
    virtual void exit() = 0;
    virtual void touch(platform::TouchEvent& event) = 0;  // of a button for a direction
    virtual double getTimeConsuming() = 0;                // seconds
    virtual bool isCarControllable() = 0;
    virtual Vehicle& car() = 0;
    virtual GameSounds& sndMgr() = 0;
};

struct CarGameInfo {
    std::string name = "car";
    std::string dataPath;     // folder of the creation that is driven, with "/" at its end
    platform::Json levelInfo;
};

// What the player may do when a level is over.
struct CarGameChoices {
    std::function<void()> onBack, onRestart;
    std::function<void(const platform::Json& levelInfo)> onLevel;
};

// Shows the stars of a level.
class FinishPopup : public platform::Group {
public:
    virtual void moveIn(double x, double y, double ms) = 0;  // from there
};

// The pieces of the car game that its screen puts together.
struct CarGameParts {
    std::function<platform::Ref<CarGame>(SceneGame& scene, platform::Group* view, const CarGameInfo& info)> newGame;
    // Stars: 0 to 3.
    std::function<platform::Ref<FinishPopup>(SceneGame& scene, const platform::Json& creation, int stars,
                                              CarGameChoices choices)>
        newFinishPopup;
};

}  // namespace scripts
