#include "scripts/mini_games/control.h"

#include "app/setting/sound_list.h"
#include "scripts/helper.h"
#include "scripts/mini_games/default_game.h"

namespace scripts {

using platform::Ref;
using platform::Weak;

namespace {

// Of what the level's script says about the game.
std::string textOr(const MiniGameParts& parts, const std::string& key, const std::string& byDefault) {
    const Value& value = parts.extension.get(key);
    return value.isEmpty() ? byDefault : value.toText();
}

std::optional<double> numberIn(const MiniGameParts& parts, const std::string& key) {
    return numberOf(parts.extension.get(key));
}

// What a level lacks is left out.
void runFor(LevelContext& context, LevelObject* object, const std::string& script, const Properties& extra = {}) {
    if (object) runActions(context, script, object, extra);
}

}  // namespace

// ---- Control ----

void Control::init(const MiniGameParts& parts) {
    if (auto radius = numberIn(parts, "stickRadius")) stickRadius = radius;
    createController(parts, textOr(parts, "ui_type", "controller_base"), textOr(parts, "ui", ""));
}

void Control::createController(const MiniGameParts& parts, const std::string& type, const std::string& uiName) {
    controller = newController(type, *this, parts.objects, uiName);
    view->insert(controller);
    hide();
}

void Control::show() { controller->show(); }
void Control::hide() { controller->hide(); }

void Control::start() {
    show();
    controller->onStart();
}

void Control::stop() {
    hide();
    controller->onStop();
}

void Control::onControlUpdate(const std::string& key, LevelObject& target, ControlUpdate& update) {
    auto found = notes(target).actions.find(key);
    if (found == notes(target).actions.end()) return;
    for (const Ref<Action>& action : std::vector(found->second)) steer(*action, update);
}

void Control::onRemove() {
    if (controller) controller->clearSelf();
}

// ---- Cable car ----

void ControlCableCar::init(const MiniGameParts& parts) {
    stickRadius = 30;
    Control::init(parts);
}

void ControlCableCar::steer(Action& action, ControlUpdate& update) {
    // Each action sees twice the speed that the one before saw. Levels are tuned to it.
    if (auto speed = numberOf(update.get("moveSpeed"))) update["moveSpeed"] = *speed * 2;
    if (action.actType != "lh_joint_ctrl") return Control::steer(action, update);
    const double turn = numberOf(update.get("rotateSpeed")).value_or(0);
    action.onControlUpdate({{"isMotorEnabled", true}, {"maxMotorTorque", 300000}, {"motorSpeed", turn * 3}});
}

// ---- Elevator with buttons ----

void ControlElevator::init(const MiniGameParts& parts) {
    Control::init(parts);
    SIG_DEFAULT = "monitor_car_control";
    sigRegister(SIG_DEFAULT, [this](const Properties&) { hide(); });
}

// ---- Crank with a lock ----

void ControlJoystick::init(const MiniGameParts& parts) {
    stickRadius = numberIn(parts, "rotateSpeed").value_or(30);
    configuredDirection = numberIn(parts, "ext_direction");
    MiniGameParts withCrank = parts;
    withCrank.extension["ui_type"] = textOr(parts, "ui_type", "controller_joystick");
    Control::init(withCrank);
    watchDirection();
}

void ControlJoystick::watchDirection() {
    timerMgr.clearTimer(poll);
    timerMgr.clearTimer(cleanUp);
    direction = configuredDirection;
    poll = timerMgr.setInterval(20, [this] {
        const bool isFree = getVariable(context(), "$start_move").isText("true");
        direction = isFree ? std::nullopt : configuredDirection;
    });
}

void ControlJoystick::start() {
    watchDirection();
    Control::start();
}

void ControlJoystick::stop() {
    timerMgr.clearTimer(cleanUp);
    cleanUp = timerMgr.setTimeout(300, [this] { clear({"$start_move"}); });
    Control::stop();
}

// ---- Elevator with a crank ----

void ControlJoystickElevator::init(const MiniGameParts& parts) {
    stickRadius = 60;
    enclosingGame = context().game;  // its context gets this game only later
    Control::init(parts);
    elevator = gameObject(parts, "elevator");
    redLight = gameObject(parts, "light_red");
    greenLight = gameObject(parts, "light_green");
    SIG_DEFAULT = "monitor_car_control";
    sigRegister(SIG_DEFAULT, [this](const Properties&) { awaitCar(); });
}

void ControlJoystickElevator::awaitCar() {
    Game* around = enclosingGame.get();
    if (!around) return;
    auto* level = dynamic_cast<DefaultGame*>(around);
    around->sigRegisterOnce(level ? level->SIG_CAR_CONTROL : "game_car_control_began",
                            [self = Weak<ControlJoystickElevator>(this)](const Properties&) {
                                if (!self) return;
                                self->hide();
                                self->clear({"$elevator_stop"});
                            });
}

void ControlJoystickElevator::start() {
    Control::start();
    timerMgr.clearTimer(ticker);
    ticker = timerMgr.setInterval(20, [this] { watchArrival(); });
}

void ControlJoystickElevator::watchArrival() {
    if (isDone) return;
    isDone = getVariable(context(), "$elevator_stop").isText("true");
    if (redLight) redLight->view->setVisible(!isDone);
    if (greenLight) greenLight->view->setVisible(isDone);
    if (!isDone) return;
    Ref<Control> kept(this);
    runFor(context(), elevator, "physic_to_static;unbind;enable_car_ctrl;mini_game_excute,signal=monitor_car_control");
    hide();
    controller->disableAll();
}

// ---- Boat ----

namespace {
constexpr char motor[] = "car_mini_boatmove";
}

void BoatTransportCar::init(const MiniGameParts& parts) {
    createController(parts, textOr(parts, "ext_typename", "controller_steer"),
                     textOr(parts, "ext_ui", "steering_wheel"));
    boat = gameObject(parts, "1");
    block = gameObject(parts, "block");
    messenger = gameObject(parts, "MESSENGER");
    maxSpeed = numberIn(parts, "ext_speed").value_or(500);
    sigRegisterOnce("REGISTER_STOP_NPC", [this](const Properties& event) {
        runFor(context(), messenger, "collide_began,repeatable=false,with=_nil,order={mini_game_stop}",
               {{"ext_with", event.get("target")}});
    });
}

void BoatTransportCar::onControlUpdate(const std::string& key, LevelObject& target, ControlUpdate& update) {
    std::optional<double> value = numberOf(update.get("value"));
    if (!value) return;
    const Value& phase = update.get("phase");
    setRunning(!phase.isText("ended") && !phase.isText("cancelled"));
    update["moveSpeed"] = maxSpeed * *value;
    Control::onControlUpdate(key, target, update);
}

void BoatTransportCar::setRunning(bool value) {
    if (std::exchange(isRunning, value) == value || !app::soundLoader().findSound(motor)) return;
    if (value) app::soundLoader().play(motor, {.loops = -1});
    else app::soundLoader().stop(motor);
}

void BoatTransportCar::stop() {
    if (std::exchange(isStopped, true)) return;
    Ref<Control> kept(this);
    controller->onStop();
    runFor(context(), boat, "physic_to_static,delay=100");
    runFor(context(), block, "physic_to_static;prop,sensor=false");
    setRunning(false);
    runFor(context(), boat, "unbind,delay=500;game_camera_transform,resume=true");
    Control::stop();
}

void BoatTransportCar::onRemove() {
    setRunning(false);
    Control::onRemove();
}

// ---- Cannon ----

void Cannon::init(const MiniGameParts& parts) {
    bomb = gameObject(parts, "bomb");
    bombBounds = gameObject(parts, "bomb_bounds");
    SIG_DEFAULT = "SHOOT_STANDBY";
}

void Cannon::start() {
    sigRegister(SIG_DEFAULT, [this](const Properties&) {
        Ref<Cannon> kept(this);
        runFor(context(), bomb, "disable_drag");
        runFor(context(), bomb, "physic_to_static;prop,visible=false,sensor=true");
        playerTrigger(bombBounds);
    });
}

}  // namespace scripts
