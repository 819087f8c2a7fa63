#pragma once

#include "platform/input/touch.h"
#include "platform/program/loop.h"
#include "scripts/mini_games/base.h"

namespace scripts {

// The game of every level that names no other: it brings the level's scripts to life, and puts the car at its start
// when it gets the signal "start" with the object that marks the place.
class DefaultGame : public MiniGameBase {
public:
    using MiniGameBase::MiniGameBase;
    void init(const MiniGameParts& parts) override { init(Options()); }
    struct Options {
        bool clear = false;    // it takes the place of another level: contacts with the car count
        bool loading = false;  // it was loaded behind the curtain, and lowers it
    };
    void init(Options options);

    std::string SIG_CAR_CONTROL = "game_car_control_began";  // sent when the car has taken control

    void onLevelStart(const Properties& event);
    Handler operation(const std::string& name) override;

    // What the game that runs the levels keeps here.
    bool carControllable = true, canIkBonePositionUpdate = true;
    double startTime = 0, pauseTime = 0;
    double lastTime = platform::now();
    std::map<platform::TouchId, platform::Point> touchRecord;
    std::vector<platform::Ref<LevelObject>> animals;
    virtual bool touch(platform::TouchEvent& event) { return false; }
    virtual bool buttonTouch(platform::TouchEvent& event) { return false; }
    virtual void enterFrame(const platform::FrameEvent& event) {}
};

}  // namespace scripts
