#include "scripts/npc.h"

namespace scripts {

namespace {

// The engine sounds of a vehicle, played as a lorry's sound of the game.
class NamedEngine : public VehicleSounds {
public:
    NamedEngine(GameSounds& sounds, std::string name) : sounds(sounds), name(std::move(name)) {}
    void carMove() override { sounds.truckMove(name); }
    void carMoveStop() override { sounds.truckStop(name); }
    void setCarEngineVolume(double volume) override { sounds.setTruckMoveSpeed(name, volume / 2000); }

private:
    GameSounds& sounds;
    std::string name;
};

}  // namespace

NpcRecord::NpcRecord(LevelContext& context, Kind kind, const std::string& sound) : context(&context), kind(kind) {
    GameSounds& sounds = context.host().sndMgr();
    if (sound.empty()) engine = std::shared_ptr<VehicleSounds>(std::shared_ptr<void>(), &sounds);
    else engine = std::make_shared<NamedEngine>(sounds, sound);
}

void NpcRecord::step() {
    if (frames) frames->removeSelf();
    if (context) frames = context->everyFrame([self = platform::Ref<NpcRecord>(this)] { self->enterFrame(); });
}

void NpcRecord::start() {
    step();
    resume();
}

void NpcRecord::resume() {
    if (!train) return;
    train->setPower(true);
    train->setDriveDir(1);
    train->changeHeadPhysicType(platform::BodyType::dynamic);
}

void NpcRecord::stop() {
    if (frames) frames->removeSelf();
    pause();
}

void NpcRecord::pause() {
    if (!train) return;
    train->setPower(false);
    train->stopImmediately();
    train->changeHeadPhysicType(platform::BodyType::fixed);
}

void NpcRecord::removeSelf() {
    if (frames) frames->removeSelf();
    if (train) {
        engine->carMoveStop();
        train->removeSelf();
    }
    train = nullptr;
    goal = nullptr;
}

void NpcRecord::enterFrame() {
    if (!train) return;
    if (train->isPowering()) train->drive();
    else if (kind == Kind::car) train->updateFrontBodys();
    if (!goal || train->getTail()->contentBounds().xMin <= goal->view->contentBounds().xMax) return;
    stop();
    goal = nullptr;
}

}  // namespace scripts
