#include "lib/system/logger.h"
#include "scripts/actions/tables.h"
#include "scripts/helper.h"

// The camera turns to objects and games, and back to the player.
namespace scripts {

using lib::Log;
using platform::BodyType;
using platform::DisplayObject;
using platform::Ref;

namespace {

void lockCamera(LevelContext& context, Action& action) {
    GameCamera* camera = context.host().camera();
    if (!camera) return;
    const bool isLocked = action.flag("lock");
    Log().debug(std::string("camera!camera!camera!camera! ") + (isLocked ? "true" : "false"));
    camera->lockXTracking(action.flag("lockx"));
    camera->lockYTracking(action.flag("locky"));
    if (isLocked) camera->stopTrack();
    else camera->track();
}

void moveCamera(LevelContext& context, Action& action) {
    GameCamera* camera = context.host().camera();
    if (!camera) return;
    const platform::Point held = camera->position();
    camera->setPosition(held.x + action.number("x"), held.y + action.number("y"));
}

// One turn of the camera. The host keeps its callbacks, so it holds what they need, and does nothing more once the
// level has gone.
struct Turn {
    Ref<LevelContext> context;
    Ref<Action> action;

    GameCamera& camera() const { return *context->host().camera(); }
    std::function<void()> then(void (*next)(const Turn&)) const {
        return [turn = *this, next] {
            if (turn.context->parser) next(turn);
        };
    }
    DisplayObject* focus(Vehicle& role) const {
        return action->hasTargetProp ? action->target->view.get() : role.getFocusObject();
    }
    void tellTarget() const { context->customSignal().emit(*action->target, Trigger::camera); }
    void complete(const char* line) const {
        Log().debug(line);
        parseAndRun(*context, action->value("onComplete"), action->target);
    }
    // After the pan: zooms when the script wants it.
    void zoomTo(double scale, void (*next)(const Turn&)) const {
        if (scale == 0) return next(*this);
        camera().scaleBy(scale, action->number("scale_speed"), then(next));
    }
    void zoomBack(void (*next)(const Turn&)) const {
        camera().scaleBy(0, action->number("scale_speed"), then(next));
    }
};

// ---- To an object, and back to the role ----

void restored(const Turn& turn) {
    turn.camera().setAutoScale(true);
    turn.tellTarget();
    turn.complete("Camera resumed completely!");
}

void turned(const Turn& turn) {
    turn.tellTarget();
    turn.complete("Camera transformed completely!");
}

void transform(LevelContext& context, Action& action) {
    if (!context.host().camera() || !action.ROLE) return;
    const Turn turn{&context, &action};
    DisplayObject* focus = turn.focus(*action.ROLE.get());
    const bool isBack = action.flag("resume");
    if (action.flag("auto_scale")) {
        auto arrived = [](const Turn& turn) {
            Log().debug("Focuse completed.");
            if (turn.action->flag("resume")) turn.zoomBack(restored);
            else turn.zoomTo(turn.action->number("scale"), turned);
        };
        return turn.camera().setFocus(focus, action.number("speed"), turn.then(arrived));
    }
    turn.camera().setFocusNow(focus);
    if (isBack) return turn.zoomBack(restored);
    if (action.number("scale") != 0) turn.camera().setAutoScale(false);
    turn.zoomTo(action.number("scale"), turned);
}

// ---- To a mini game, and back to the car ----

void resumeCar(const Turn& turn) {
    Log().debug("camera resume");
    if (!turn.context->car) return;
    auto zoomBack = [](const Turn& turn) {
        turn.zoomBack([](const Turn& turn) {
            turn.camera().setAutoScale(true);
            if (Vehicle* car = turn.context->car.get()) {
                car->setSpeedScale(1);
                car->changeHeadPhysicType(BodyType::dynamic);
            }
            if (turn.context->game) turn.context->game->setCarControllable(true);
            turn.complete("Camera restore completely!");
        });
    };
    turn.camera().setFocus(turn.context->car->getFocusObject(), turn.action->number("speed"), turn.then(zoomBack));
}

void transformToGame(LevelContext& context, Action& action) {
    Ref<Game> game = context.game.get();
    Ref<Vehicle> car = context.car.get();
    if (!context.host().camera() || !car || !game) return;
    const Turn turn{&context, &action};
    if (action.flag("resume")) {
        Log().debug("minigame stop name:" + game->name + (action.GAME ? " " + action.GAME->name : ""));
        context.host().sndMgr().play("minigame_end");
        game->stop();
        context.setTimeout(1000, turn.then(resumeCar));
        return;
    }
    Log().debug("camera transform");
    game->setCarControllable(false);
    car->stopImmediately();
    if (action.flag("stop_car")) car->changeHeadPhysicType(BodyType::fixed);
    auto arrived = [](const Turn& turn) {
        Log().debug("Focuse completed.");
        turn.zoomTo(turn.action->number("scale"), [](const Turn& turn) {
            turn.tellTarget();
            if (Ref<Game> game = turn.context->game.get()) game->start();
            turn.complete("Camera transformed completely!");
        });
    };
    turn.camera().setFocus(turn.focus(*car), action.number("speed"), turn.then(arrived));
}

}  // namespace

ActionTable cameraActions() {
    return {
        {"camera",
         {flag("lock", false), flag("lockx", false), flag("locky", false), text("layer", "", 0, 100000)},
         does(lockCamera)},
        {"camera_move", {number("x", 0, -10000, 10000), number("y", 0, -10000, 10000)}, does(moveCamera)},
        {"camera_transform",
         {flag("resume", false), flag("auto_scale", true), number("speed", 0.01, 0, 1), number("scale", 0, -1, 1),
          number("scale_speed", 0.03, 0, 1), text("onComplete", "", 0, 100000)},
         does(transform)},
        {"game_camera_transform",
         {flag("resume", false), number("speed", 0.005, 0, 1), number("scale_speed", 0.03, 0, 1),
          number("scale", 0, -1, 1), flag("stop_car", true), text("onComplete", "", 0, 100000)},
         does(transformToGame)},
    };
}

}  // namespace scripts
