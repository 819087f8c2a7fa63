#pragma once

#include <sstream>

#include "levels/load_level.h"
#include "scripts/helper.h"
#include "scripts/level_session.h"
#include "scripts/parser.h"
#include "support/game_test.h"

// A host that writes down what levels ask of it: "car.setPower true". What takes time in a real game ends when the test
// says so: host.camera_.arrive().
class Calls {
public:
    template <class... Arguments>
    void operator()(const std::string& name, const Arguments&... arguments) {
        std::ostringstream line;
        line << std::boolalpha << name;
        ((line << ' ' << arguments), ...);
        all.push_back(line.str());
    }
    // All since the last time.
    std::string take() {
        std::string joined;
        for (const std::string& each : std::exchange(all, {})) joined += (joined.empty() ? "" : ", ") + each;
        return joined;
    }
    bool has(const std::string& call) const { return std::ranges::find(all, call) != all.end(); }

    std::vector<std::string> all;
};

class FakeCar : public scripts::NpcVehicle {
public:
    FakeCar(Calls& calls, std::string name) : calls(calls), called(std::move(name)), box(add<platform::Rect>(100, 60)) {
        box->name = "car";
    }
    platform::DisplayObject* getBody() override { return box; }
    platform::DisplayObject* getFocusObject() override { return box; }
    platform::DisplayObject* getOriginBoundary() override { return box; }
    platform::DisplayObject* getTail() override { return box; }
    std::vector<platform::Body*> wheels() override { return {}; }
    std::vector<platform::DisplayObject*> getAllAttachments() override { return {}; }
    bool checkHasAlarm() override { return hasAlarm; }
    double getSpeed() override { return speed; }
    double getLinearSpeed() override { return speed; }
    bool isInTheAir() override { return isFlying; }
    double bodyW() override { return 100; }
    double bodyH() override { return 60; }
    bool isPowering() override { return isPowered; }

    void setPower(bool isOn) override { tell("setPower", isPowered = isOn); }
    void speedUp(double delta) override { tell("speedUp", delta); }
    void setSpeedScale(double scale) override { tell("setSpeedScale", scale); }
    void setDriveDir(int direction) override { tell("setDriveDir", direction); }
    void setLinearSpeed(double x, double y) override { tell("setLinearSpeed", x, y); }
    void stopImmediately() override { tell("stopImmediately"); }
    void stop(std::function<void()> onStopped) override {
        tell("stop");
        stopped = std::move(onStopped);
    }
    void changeHeadPhysicType(platform::BodyType type) override {
        tell("changeHeadPhysicType", type == platform::BodyType::dynamic ? "dynamic" : "static");
    }
    void setGravityScale(double scale) override { tell("setGravityScale", scale); }
    void gravityScaleReverse() override { tell("gravityScaleReverse"); }
    void gravityScaleRestore() override { tell("gravityScaleRestore"); }
    void setPosition(double x, double y) override {
        tell("setPosition", x, y);
        platform::Group::setPosition(x, y);
    }
    void setScale(double factor) override { tell("setScale", factor); }
    void start(const platform::CollisionFilter* filter) override { tell("start", filter ? filter->categoryBits : 0); }
    void drive() override { tell("drive"); }
    void updateFrontBodys() override { tell("updateFrontBodys"); }

    // A contact of one of its bodies with an object.
    void touch(platform::DisplayObject* other, bool hasBegun) {
        Contact contact{hasBegun, other};
        dispatchToAll(contact);
    }

    std::function<void()> stopped;
    double speed = 0;
    bool isFlying = false, isPowered = false, hasAlarm = true;

private:
    template <class... Arguments>
    void tell(const std::string& name, const Arguments&... arguments) {
        calls(called + "." + name, arguments...);
    }
    Calls& calls;
    std::string called;
    platform::Ref<platform::Rect> box;
};

class FakeCamera : public scripts::GameCamera {
public:
    explicit FakeCamera(Calls& calls) : calls(calls) {}
    void setFocus(platform::DisplayObject* object, double speed, std::function<void()> call) override {
        calls("camera.setFocus", object->name, speed);
        onArrived = std::move(call);
    }
    void setFocusNow(platform::DisplayObject* object) override { calls("camera.setFocusNow", object->name); }
    platform::Point position() override { return held; }
    void setPosition(double x, double y) override { held = {x, y}; }
    void scaleBy(double change, double speed, std::function<void()> call) override {
        calls("camera.scaleBy", change, speed);
        onZoomed = std::move(call);
    }
    void setAutoScale(bool value) override { calls("camera.setAutoScale", value); }
    void lockXTracking(bool value) override { calls("camera.lockXTracking", value); }
    void lockYTracking(bool value) override { calls("camera.lockYTracking", value); }
    void track() override { calls("camera.track"); }
    void stopTrack() override { calls("camera.stopTrack"); }
    void pause() override { calls("camera.pause"); }
    platform::Group* getLayer(const std::string& name) override { return name == "sky" ? sky.get() : nullptr; }

    void arrive() { end(onArrived); }
    void zoom() { end(onZoomed); }
    platform::Ref<platform::Group> sky = platform::make<platform::Group>();
    platform::Point held{1024, 768};

private:
    static void end(std::function<void()>& call) {
        if (auto now = std::exchange(call, nullptr)) now();
    }
    Calls& calls;
    std::function<void()> onArrived, onZoomed;
};

class FakeSounds : public scripts::GameSounds {
public:
    explicit FakeSounds(Calls& calls) : calls(calls) {}
    void play(const std::string& name, std::function<void()> onEnd) override {
        calls("sound", name);
        ended = std::move(onEnd);
    }
    void truckMove(const std::string& name) override { calls("truckMove", name); }
    void setTruckMoveSpeed(const std::string& name, double speed) override { calls("setTruckMoveSpeed", name, speed); }
    void truckStop(const std::string& name) override { calls("truckStop", name); }
    void selectBlock() override { calls("selectBlock"); }
    void placeBlock() override { calls("placeBlock"); }
    void cancelBlock() override { calls("cancelBlock"); }
    void fitAll() override { calls("fitAll"); }
    void horn(std::function<void()> onEnd) override {
        calls("horn");
        ended = std::move(onEnd);
    }
    void light(const std::vector<platform::DisplayObject*>&, bool isOn) override { calls("light", isOn); }
    void stopBg() override { calls("stopBg"); }
    void cheer() override { calls("cheer"); }
    void fadeOutAlarm() override { calls("fadeOutAlarm"); }
    void carMove() override { calls("carMove"); }
    void carMoveStop() override { calls("carMoveStop"); }
    void setCarEngineVolume(double volume) override { calls("setCarEngineVolume", volume); }

    std::function<void()> ended;

private:
    Calls& calls;
};

class FakeGame : public scripts::RootGame {
public:
    explicit FakeGame(Calls& calls) : calls(calls) {}
    void setCarControllable(bool value) override { calls("game.setCarControllable", value); }
    void start() override { calls("game.start"); }
    void stop() override { calls("game.stop"); }
    void finish() override { calls("game.finish"); }
    void onClearBefore() override { calls("game.onClearBefore"); }
    void beforeGetin(scripts::LevelContext&) override { calls("game.beforeGetin"); }
    void afterGetin(scripts::LevelContext&) override { calls("game.afterGetin"); }
    void beforeGetout(scripts::LevelContext&) override { calls("game.beforeGetout"); }
    void afterGetout(scripts::LevelContext&) override { calls("game.afterGetout"); }

private:
    Calls& calls;
};

class FakeHost : public scripts::Host {
public:
    Calls calls;
    platform::Ref<FakeCar> car_ = platform::make<FakeCar>(calls, "car");
    platform::Ref<FakeGame> game_ = platform::make<FakeGame>(calls);
    FakeCamera camera_{calls};
    FakeSounds sounds{calls};
    levels::LoaderManager manager;
    Ui groups{platform::stage()->add<platform::Group>(), platform::stage()->add<platform::Group>(),
              platform::stage()->add<platform::Group>(), platform::stage()->add<platform::Group>()};
    bool isWithPhysics = true;
    std::vector<platform::Ref<FakeCar>> npcs;  // in the order in which they were made

    FakeHost() { manager.player->insert(car_); }

    scripts::RootGame* game() override { return game_; }
    scripts::Vehicle* car() override { return car_; }
    scripts::GameCamera* camera() override { return &camera_; }
    scripts::GameSounds& sndMgr() override { return sounds; }
    levels::LoaderManager* levelLoader() override { return &manager; }
    bool hasPhysics() override { return isWithPhysics; }
    Ui& ui() override { return groups; }
    platform::Ref<scripts::NpcVehicle> newCar(const scripts::NpcOptions&) override { return newNpc(); }
    platform::Ref<scripts::NpcVehicle> newTrain(const scripts::NpcOptions&) override { return newNpc(); }

private:
    platform::Ref<scripts::NpcVehicle> newNpc() {
        npcs.push_back(platform::make<FakeCar>(calls, "npc"));
        return npcs.back();
    }
};
