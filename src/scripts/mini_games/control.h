#pragma once

#include "scripts/mini_games/base.h"
#include "scripts/mini_games/tools/controller_base.h"

namespace scripts {

// The player drives objects of the level with a controller: a stick, a wheel, a set of buttons. What it tells goes to
// those actions of an object's "onPlayerTrigger" script that can be steered (see Action::onControlUpdate).
class Control : public MiniGameBase {
public:
    using MiniGameBase::MiniGameBase;
    void init(const MiniGameParts& parts) override;

    platform::Ref<ControllerBase> controller;
    std::optional<double> stickRadius;  // of a crank; without one it has the radius of its own level
    std::optional<double> direction;  // 1 or -1: a crank passes on only movement of this sign

    void show() override;
    void hide() override;
    void start() override;
    void stop() override;
    // `key` is the trigger key whose actions are steered. What a game changes in the record stays changed.
    virtual void onControlUpdate(const std::string& key, LevelObject& target, ControlUpdate& update);

protected:
    void createController(const MiniGameParts& parts, const std::string& type, const std::string& uiName);
    virtual void steer(Action& action, ControlUpdate& update) { action.onControlUpdate(update); }
    void onRemove() override;
};

// A cable car's winch turns by motor joints.
class ControlCableCar : public Control {
public:
    using Control::Control;
    void init(const MiniGameParts& parts) override;

protected:
    void steer(Action& action, ControlUpdate& update) override;
};

// Hidden again by its signal.
class ControlElevator : public Control {
public:
    using Control::Control;
    void init(const MiniGameParts& parts) override;
};

// A crank that turns one way only until the level's scripts set "$start_move" to "true".
class ControlJoystick : public Control {
public:
    using Control::Control;
    void init(const MiniGameParts& parts) override;
    void start() override;
    void stop() override;

private:
    void watchDirection();

    std::optional<double> configuredDirection;
    platform::TimerRef poll, cleanUp;
};
using ControlStone = ControlJoystick;

// An elevator with a crank. When it has arrived ("$elevator_stop"), its light turns green and the car drives on.
class ControlJoystickElevator : public Control {
public:
    using Control::Control;
    void init(const MiniGameParts& parts) override;
    void start() override;

private:
    void watchArrival();
    void awaitCar();

    platform::Ref<LevelObject> elevator, redLight, greenLight;
    platform::Weak<Game> enclosingGame;
    platform::TimerRef ticker;
    bool isDone = false;
};

// A boat with a wheel. It stops for good when the car that it carries meets the messenger.
class BoatTransportCar : public Control {
public:
    using Control::Control;
    void init(const MiniGameParts& parts) override;
    void stop() override;
    void onControlUpdate(const std::string& key, LevelObject& target, ControlUpdate& update) override;

protected:
    void onRemove() override;

private:
    void setRunning(bool value);  // the motor's sound

    platform::Ref<LevelObject> boat, block, messenger;
    double maxSpeed = 500;
    bool isRunning = false;
};

// Takes the bomb from the player's hand, for the cannon of the level to fire it.
class Cannon : public MiniGameBase {
public:
    using MiniGameBase::MiniGameBase;
    void init(const MiniGameParts& parts) override;
    void start() override;

private:
    platform::Ref<LevelObject> bomb, bombBounds;
};

}  // namespace scripts
