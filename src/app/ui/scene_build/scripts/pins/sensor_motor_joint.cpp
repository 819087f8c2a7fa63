#include "app/ui/scene_build/scripts/pins/sensor_motor_joint.h"

#include "app/ui/scene_build/scripts/level_objects.h"

namespace app::parts {

using platform::CollisionEvent;
using platform::DisplayObject;

namespace {

constexpr int settlingTime = 100;  // ms of a run, before switches feel anything
constexpr double switchedTorque = 430000, motorSpeed = 240;

}  // namespace

void SensorMotorJoint::initialize(const PartRecord& info, const PartOptions& given) {
    WiredJoint::initialize(info, given);
    switchState = kind.first;
    showState();
}

void SensorMotorJoint::showState() {
    auto show = [this](std::size_t end, const char* picture) {
        need<platform::Shape>(handle(end), "switch").fill().setTexture(
            platform::Texture::load(std::string("assets/levels/godot/connectors/") + picture + ".png"));
    };
    const bool isForwards = switchState > 0;
    if (kind.isTwoWay) {  // what shines can be pressed
        show(1, isForwards ? "switch-on2" : "switch-on4");
        show(2, isForwards ? "switch-on4" : "switch-on3");
    } else if (kind.first != 0) {
        show(1, isForwards ? "switch-on2" : "switch-on3");
    } else {
        show(1, isForwards ? "switch-on" : "switch-off");
    }
}

// ---- A run ----

void SensorMotorJoint::start(IMachine& machine) {
    WiredJoint::start(machine);
    later(settlingTime, [this] {
        for (std::size_t end = 1; end < ends().size(); ++end)
            handle(end)->listen<CollisionEvent>(
                this, [this, end](CollisionEvent& event) { switchCollision(end, event); });
    });
}

platform::Ref<platform::Joint> SensorMotorJoint::createJoint(DisplayObject* a, DisplayObject* b, platform::Point at) {
    controlledJoint = LooseJoint::createJoint(a, b, at);
    jointTarget = b;
    if (!controlledJoint) return nullptr;
    controlledJoint->setMotorEnabled(true);
    controlledJoint->setMaxMotorTorque(params().number("maxMotorTorque", switchedTorque));
    controlledJoint->setMotorSpeed(0);
    if (kind.first != 0) later(settlingTime, [this] { drive(kind.first); });
    return controlledJoint;
}

void SensorMotorJoint::drive(double way) {
    if (!controlledJoint || !controlledJoint->isAlive()) return;
    controlledJoint->setMotorSpeed(way * std::abs(params().number("motorSpeed", motorSpeed)) * side());
    if (DisplayObject* driven = jointTarget.get(); driven && driven->body()) driven->body()->setAwake(true);
}

void SensorMotorJoint::switchCollision(std::size_t end, const CollisionEvent& event) {
    const Base* part = partOf(event.other);
    if (!part || !part->isBeam || part->traits().isBelt) return;
    const int count = touching[end].count(event.other);
    touching[end].set(event.other, count + (event.hasBegun ? 1 : -1));
    if (!event.hasBegun || count > 0) return;

    if (kind.isTwoWay) switchState = end == 1 ? -1 : 1;
    else switchState = switchState == kind.first ? kind.other : kind.first;
    showState();
    drive(switchState);
    if (controlValue == switchState) return;
    controlValue = switchState;
    DisplayObject* driven = jointTarget.get();
    if (!driven || !driven->body()) return;
    driven->body()->setAngularVelocity(0);  // it stops dead before it turns the new way
    driven->body()->setLinearVelocity(0, 0);
}

void SensorMotorJoint::onBeforeStop() {
    WiredJoint::onBeforeStop();
    for (std::size_t end = 1; end < ends().size(); ++end) handle(end)->unlisten<CollisionEvent>(this);
    for (ContactCounts& each : touching) each = {};
    controlledJoint = nullptr;
    jointTarget = {};
    controlValue.reset();
}

void SensorMotorJoint::stop(bool noDetector) {
    WiredJoint::stop(noDetector);
    switchState = kind.first;
    showState();
}

}  // namespace app::parts
