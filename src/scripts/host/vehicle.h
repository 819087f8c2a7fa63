#pragma once

#include <functional>
#include <vector>

#include "platform/display/display.h"
#include "platform/physics/physics.h"

namespace scripts {

// What the player drives, or a mini game puts in its place.
class Vehicle : public platform::Group {
public:
    using platform::Group::setScale;

    virtual platform::DisplayObject* getBody() = 0;             // its main body, the same at every call
    virtual platform::DisplayObject* getFocusObject() = 0;      // what the camera follows
    virtual platform::DisplayObject* getOriginBoundary() = 0;   // its box frames the vehicle
    virtual std::vector<platform::Body*> wheels() = 0;
    virtual std::vector<platform::DisplayObject*> getAllAttachments() = 0;
    virtual bool checkHasAlarm() = 0;  // whether it carries lights that can be switched
    virtual double getSpeed() = 0;
    virtual double getLinearSpeed() = 0;
    virtual bool isInTheAir() = 0;

    virtual void setPower(bool isOn) = 0;
    virtual void speedUp(double delta) = 0;
    virtual void setSpeedScale(double scale) = 0;  // 1 = normal
    virtual void setDriveDir(int direction) = 0;   // 1 or -1
    virtual void setLinearSpeed(double x, double y) = 0;
    virtual void stopImmediately() = 0;
    virtual void stop(std::function<void()> onStopped) = 0;  // comes to rest, then calls back
    virtual void changeHeadPhysicType(platform::BodyType type) = 0;
    virtual void setGravityScale(double scale) = 0;
    virtual void gravityScaleReverse() = 0;
    virtual void gravityScaleRestore() = 0;
    virtual void setPosition(double x, double y) = 0;  // with all its bodies
    virtual void setScale(double factor) = 0;

    // The host dispatches one for every contact of any of its bodies that begins or ends.
    struct Contact {
        bool hasBegun = true;
        platform::DisplayObject* other = nullptr;
    };
    void addCollisionCallBack(const void* key, std::function<void(Contact&)> call) {
        listen<Contact>(key, std::move(call));
    }
    void clearCollisionCallBack(const void* key) { unlisten<Contact>(key); }
};

// A vehicle without a driver: a car or a train.
class NpcVehicle : public Vehicle {
public:
    virtual double bodyW() = 0;
    virtual double bodyH() = 0;
    virtual void start(const platform::CollisionFilter* filter) = 0;  // nullptr: its own
    virtual bool isPowering() = 0;
    virtual void drive() = 0;              // one frame with power
    virtual void updateFrontBodys() = 0;   // one frame without
    virtual platform::DisplayObject* getTail() = 0;
};

}  // namespace scripts
