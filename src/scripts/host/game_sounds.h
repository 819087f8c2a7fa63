#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/display/display.h"

namespace scripts {

// What a vehicle needs for its engine.
class VehicleSounds {
public:
    virtual ~VehicleSounds() = default;
    virtual void carMove() = 0;
    virtual void carMoveStop() = 0;
    virtual void setCarEngineVolume(double volume) = 0;
};

// The sounds of the game that runs the levels, by name.
class GameSounds : public VehicleSounds {
public:
    virtual void play(const std::string& name, std::function<void()> onEnd = nullptr) = 0;
    virtual void truckMove(const std::string& name) = 0;  // loops until truckStop
    virtual void setTruckMoveSpeed(const std::string& name, double speed) = 0;
    virtual void truckStop(const std::string& name) = 0;
    virtual void selectBlock() = 0;
    virtual void placeBlock() = 0;
    virtual void cancelBlock() = 0;
    virtual void fitAll() = 0;
    virtual void horn(std::function<void()> onEnd) = 0;
    virtual void light(const std::vector<platform::DisplayObject*>& attachments, bool isOn) = 0;
    virtual void stopBg() = 0;
    virtual void cheer() = 0;
    virtual void fadeOutAlarm() = 0;
};

}  // namespace scripts
