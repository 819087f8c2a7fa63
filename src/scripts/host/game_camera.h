#pragma once

#include <functional>
#include <string>

#include "platform/display/display.h"

namespace scripts {

// Follows the player's vehicle, and whatever a level wants to be seen.
class GameCamera {
public:
    virtual ~GameCamera() = default;
    // Pans there; speeds are 0..1. Calls back when it has arrived, at once when it is there already.
    virtual void setFocus(platform::DisplayObject* object, double speed, std::function<void()> onArrived = nullptr) = 0;
    virtual void setFocusNow(platform::DisplayObject* object) = 0;
    virtual platform::Point position() = 0;  // the point of the screen at which it holds its focus
    virtual void setPosition(double x, double y) = 0;
    virtual void scaleBy(double change, double speed, std::function<void()> onZoomed = nullptr) = 0;
    virtual void setAutoScale(bool value) = 0;
    virtual void lockXTracking(bool value) = 0;
    virtual void lockYTracking(bool value) = 0;
    virtual void track() = 0;
    virtual void stopTrack() = 0;
    virtual void pause() = 0;
    virtual platform::Group* getLayer(const std::string& name) = 0;  // nullptr when there is none
};

}  // namespace scripts
