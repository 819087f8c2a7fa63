#pragma once

#include "scripts/mini_games/base.h"

namespace scripts {

// A vehicle of the level drives off the screen by its own wheel joints. When its tail has left, the game is over.
class Departure {
public:
    explicit Departure(MiniGameBase& game) : game(game) {}
    ~Departure() { stop(); }

    // The cargo vanishes with the vehicle.
    void start(LevelObject& tail, double motorSpeed, std::vector<platform::Ref<platform::DisplayObject>> cargo);
    void stop();  // nothing is heard of it from then on

private:
    void end();

    MiniGameBase& game;
    platform::Ref<LevelObject> tail;
    std::vector<platform::Ref<platform::DisplayObject>> cargo;
    platform::TimerRef watch;  // as long as it drives
};

}  // namespace scripts
