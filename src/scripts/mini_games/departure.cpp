#include "scripts/mini_games/departure.h"

#include "lib/screen.h"
#include "scripts/helper.h"

namespace scripts {

using platform::DisplayObject;
using platform::Ref;

namespace {

constexpr const char* engine = "minigame_train_move";  // its sound

}  // namespace

void Departure::start(LevelObject& vehicle, double motorSpeed, std::vector<Ref<DisplayObject>> load) {
    tail = &vehicle;
    cargo = std::move(load);
    game.context().host().sndMgr().truckMove(engine);
    watch = game.timerMgr.setInterval(20, [this] {
        if (tail->view->contentBounds().xMin > lib::screen::SCREEN_BOUNDS.xMax) end();
    });
    runAction(game.context(),
              "lh_joint_ctrl,pattern=wheel_joint,isMotorEnabled=bool#true,maxMotorTorque=int#300000,motorSpeed=float#" +
                  numberText(motorSpeed),
              tail);
}

void Departure::stop() {
    if (!watch) return;
    game.timerMgr.clearTimer(std::exchange(watch, nullptr));
    game.context().host().sndMgr().truckStop(engine);
}

void Departure::end() {
    stop();
    for (const Ref<DisplayObject>& each : cargo) {
        each->setVisible(false);
        if (platform::Body* body = each->body()) body->setSensor(true);
    }
    runActions(game.context(),
               "game_camera_transform,resume=true;"
               "lh_joint_ctrl,delay=50,pattern=wheel_joint,isMotorEnabled=bool#false,motorSpeed=float#0",
               tail);
    game.playerTrigger(game.gameEndObject);  // last: this may be the end of the level
}

}  // namespace scripts
