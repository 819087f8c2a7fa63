#include "app/ui/scene_build/machine/machine_run.h"

#include "app/model/loader/godot/godot_loader_ext.h"
#include "app/ui/scene_build/boards/marble_board.h"
#include "app/ui/scene_build/machine/machine_camera.h"
#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/records/elements_list.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/physics/init_setting.h"
#include "lib/physics/physic_mtouch_dragger.h"
#include "platform/program/errors.h"

namespace app {
using parts::Base;
using platform::Point;

namespace {

enum Wall { left, right, top, bottom };

}  // namespace

MachineRun::MachineRun(MachineManager& machine) : machine(machine) {
    for (Base* part : machine.list()) parts.push_back(part);
}

MachineRun::~MachineRun() = default;

// A part that fails does so alone: the others run.
template <class Do>
void MachineRun::forEachPart(Do act) {
    for (auto& part : parts) platform::guarded([&] { act(*part); });
}

// The order matters. A connector finds the bodies under it, so all parts must be bodies before. It joins the topmost of
// them, so the drawing order must be settled. What arms weld together must be known before anything else is joined.
void MachineRun::start() {
    createParticleSystem();
    mdragger = std::make_unique<lib::PhysicMTouchDragger>();
    startWorldLoader();
    forEachPart([&](Base& part) {
        part.start(machine);
        machine.setTappable(&part, false);
        if (part.traits().isBall) balls.push_back(&part);
    });
    machine.updateOrder();
    forEachPart([&](Base& part) {
        if (!part.isEater) return;
        ++numMonster;
        part.listen<parts::EatCompleteEvent>(this, [this] { onEatComplete(); });
    });

    forEachPart([&](Base& part) { part.onBeforeCreate(machine); });       // chains, composites
    forEachPart([&](Base& part) { part.onBeforeCreateJoint(machine); });  // arms tell what they weld
    forEachPart([&](Base& part) {                                         // joints are made
        part.create(machine);
        if (part.isParticle) part.createParticleGroup(machine);
    });
    changeTimeScale();
}

void MachineRun::stop(bool noDetector) {
    clearJoints();
    mdragger.reset();
    if (particleSystem) particleSystem->removeSelf();
    forEachPart([&](Base& part) {
        part.stop(noDetector);
        machine.setTappable(&part, true);
        part.unlisten<parts::EatCompleteEvent>(this);
    });
    stopWorldLoader();
}

void MachineRun::createParticleSystem() {
    platform::Group* behind = machine.group()->parent();
    particleSystem = platform::make<platform::ParticleSystem>(platform::ParticleOptions{
        .image = "assets/images/particles/particle.png", .radius = 8, .imageRadius = 12, .density = 1});
    if (behind) behind->insert(0, particleSystem);
}

void MachineRun::startWorldLoader() {
    if (auto* level = machine.worktable.worldLoader()) level->start();
    std::vector<Base*> walls = machine.worktable.worldResetWalls();
    if (walls.size() != 4) return;

    // A marble that falls off the machine is not to fall for long.
    Base* floor = walls[Wall::bottom];
    bottomWallPlace = floor->position();
    double reach = config::bottomWallOffset() * machine.getCurrentScale();
    double lowest = machine.getComponentBounds().yMax;
    if (floor->getComponentBounds().yMax - lowest > reach)
        floor->setY(floor->parent()->contentToLocal({0, lowest + reach}).y);
    for (Base* wall : walls) wall->start(machine);
}

void MachineRun::stopWorldLoader() {
    if (auto* level = machine.worktable.worldLoader()) level->stop();
    std::vector<Base*> walls = machine.worktable.worldResetWalls();
    for (Base* wall : walls) wall->stop(true);
    if (walls.size() == 4) walls[Wall::bottom]->setPosition(bottomWallPlace);
}

bool MachineRun::checkPointOutOfWalls(double x, double y) const {
    std::vector<Base*> walls = machine.worktable.worldResetWalls();
    if (walls.size() != 4) return false;
    return x < walls[Wall::left]->body->x() || x > walls[Wall::right]->body->x() || y < walls[Wall::top]->body->y() ||
           y > walls[Wall::bottom]->body->y();
}

void MachineRun::changeTimeScale() {
    const platform::Physics& physics = platform::physics();
    double factor = lib::INIT_NUM_STEPS / (physics.timeScale * physics.numSteps);
    forEachPart([&](Base& part) { part.changeTimeScale(factor); });
}

void MachineRun::addJoint(platform::Ref<platform::Joint> joint, Base* connector) {
    if (joint) joints.push_back({joint, connector});
}

void MachineRun::clearJoints() {
    for (JointEntry& each : joints) {
        each.joint->removeSelf();
        if (each.connector) each.connector->setVisible(true);
    }
    joints.clear();
}

void MachineRun::onEatComplete() {
    if (--numMonster > 0) return;
    MissionCompleteEvent event;
    machine.dispatchToAll(event);
}

// ---- What the machine's manager does around it ----

// A run begins as fast as the one before it did, until the player's slider speaks.
void MachineManager::cachePhysicSettingsBeforeStart() {
    platform::Physics& physics = platform::physics();
    if (cachedPhysicSettings) {
        physics.timeScale = cachedPhysicSettings->timeScale;
        physics.numSteps = cachedPhysicSettings->numSteps;
    }
    cachedPhysicSettings = {physics.timeScale, physics.numSteps};
}

void MachineManager::resetPhysicSettingsToNormal() {
    platform::physics().timeScale = 1;
    platform::physics().numSteps = lib::INIT_NUM_STEPS;
}

void MachineManager::start() {
    if (run) return;
    cachePhysicSettingsBeforeStart();
    // The boards of the last run may still be sliding away.
    if (scoreboard) scoreboard->clearSelf();
    if (failboard) failboard->clearSelf();
    releaseFakeDragTarget();
    hideTransformTool();
    updateTracerGroupTransform();
    cameraStartPos = lib::Pose::of(*workGroup());
    for (Base* part : partList) part->setAlpha(1);  // skins are faint while the machine is built
    run = std::make_unique<MachineRun>(*this);
    run->start();
    hideButtons();
    if (camera) camera->startCameraTracing();
}

void MachineManager::stop(bool noDetector) {
    if (!run) return;
    touchCount = 0;
    resetPhysicSettingsToNormal();
    if (camera) camera->stopCameraTracing();
    worktable.resetWorkGroup(cameraStartPos);
    updateObjectsView();
    run->stop(noDetector);
    run.reset();
    if (scoreboard) scoreboard->hide();
    if (failboard) failboard->hide();
}

void MachineManager::changeTimeScale() {
    if (run) run->changeTimeScale();
}
void MachineManager::pauseTime() {
    for (Base* part : partList) part->pauseTime();
}
void MachineManager::resumeTime() {
    for (Base* part : partList) part->resumeTime();
}

Base* MachineManager::getPrevManualMotorJointMark() const {
    auto found = std::find_if(partList.rbegin(), partList.rend(),
                              [](const Base* part) { return part->traits().isManualMotorJoint; });
    return found == partList.rend() ? nullptr : *found;
}
void MachineManager::controlManualMotorJoint(double value) {
    if (Base* motor = getPrevManualMotorJointMark()) motor->control(value);
}

// ---- What parts ask for. Nothing happens between runs ----

void MachineManager::addJoint(platform::Ref<platform::Joint> joint, Base* connector) {
    if (run) run->addJoint(joint, connector);
}
void MachineManager::addArmJointInfo(const std::vector<platform::DisplayObject*>& bodies) {
    if (run) run->allArms.add(bodies);
}
void MachineManager::dealWithConnectedObjects(platform::DisplayObject* above, platform::DisplayObject* below) {
    if (run) run->allArms.pin(above, below);
}
void MachineManager::updateConnectedObjectsWhenMemberRemoved(platform::DisplayObject* body) {
    if (run) run->allArms.remove(body);
}
void MachineManager::addToDragger(platform::DisplayObject* body) {
    if (run && run->mdragger) run->mdragger->addObject(body);
}
void MachineManager::removeFromDragger(platform::DisplayObject* body) {
    if (run && run->mdragger) run->mdragger->removeObject(body);
}
platform::ParticleSystem* MachineManager::particleSystem() const { return run ? run->particleSystem.get() : nullptr; }
bool MachineManager::checkPointOutOfWalls(double x, double y) const { return run && run->checkPointOutOfWalls(x, y); }

// ---- Marbles and the mission ----

void MachineManager::addBall(Base* marble) {
    if (run) run->balls.push_back(marble);
}

std::vector<Base*> MachineManager::balls() const {
    std::vector<Base*> marbles;
    if (run)
        for (auto& each : run->balls)
            if (each) marbles.push_back(each.get());
    return marbles;
}

int MachineManager::countAliveBalls() const {
    std::vector<Base*> marbles = balls();
    return std::count_if(marbles.begin(), marbles.end(), [](const Base* marble) { return !marble->isDead; });
}

void MachineManager::updateScoreboard(Base* marble) {
    if (!scoreboard) return;
    scoreboard->update(marble);
    checkMissionComplete();
}

void MachineManager::updateFailboard(Base* marble, platform::DisplayObject* body, lib::TimerManager* timerMgr) {
    if (!failboard) return;
    constexpr double pause = 800;  // ms, for the explosion
    platform::Ref<Base> held = marble;
    platform::Ref<platform::DisplayObject> source = body;
    auto show = [this, held, source] { failboard->update(held, source); };
    if (timerMgr) timerMgr->setTimeout(pause, show);
    else show();
    checkMissionComplete();
}

void MachineManager::checkMissionComplete() {
    if (!scoreboard || scoreboard->countMarbles() != countAliveBalls()) return;
    MissionCompleteEvent event{scoreboard->getMarblesGroup()};
    dispatchToAll(event);
}

// ---- The camera ----

bool MachineManager::isCameraTracingOpened() const { return camera && camera->isCameraTracingOpened(); }
void MachineManager::setCameraFocusObject(platform::DisplayObject* object) {
    if (camera) camera->setCameraFocusObject(object);
}
void MachineManager::setCameraFocusObject2(platform::DisplayObject* before, platform::DisplayObject* now) {
    if (camera) camera->setCameraFocusObject2(before, now);
}
void MachineManager::hideCameraTracing(platform::DisplayObject* object) {
    if (camera) camera->hideCameraTracing(object);
}
void MachineManager::changeCameraFocusObjectToNearby(platform::DisplayObject* object) {
    if (camera) camera->changeCameraFocusObjectToNearby(object);
}

}  // namespace app
