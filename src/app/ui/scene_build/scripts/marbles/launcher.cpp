#include "app/ui/scene_build/scripts/marbles/launcher.h"

#include "app/ui/scene_build/records/editor_settings.h"

namespace app::parts {

void Launcher::start(IMachine& machine) {
    Beam::start(machine);
    pastTime = 0;
    // A fixed part that reaches into the ring would throw it off its axle.
    body->listen<platform::PreCollisionEvent>(this, [](platform::PreCollisionEvent& event) {
        const platform::Body* other = event.other->body();
        if (other && other->type() != platform::BodyType::dynamic) event.isEnabled = false;
    });
}

void Launcher::stop(bool noDetector) {
    body->unlisten<platform::PreCollisionEvent>(this);
    Beam::stop(noDetector);
}

void Launcher::create(IMachine& machine) {
    if (auto joint = platform::physics().pivot(machine.worldOrigin(), body, body->x(), body->y())) {
        joint->setMotorEnabled(true);
        joint->setMaxMotorTorque(params().number("maxMotorTorque", 430000));
        joint->setMotorSpeed(params().number("motorSpeed", 512) * (body->xScale() < 0 ? -1 : 1));
        machine.addJoint(joint);
    }
}

void Launcher::tick(double ms) {
    Base::tick(ms);
    pastTime += ms;
    if (pastTime <= config::launcherTime || !isVisible()) return;
    setVisible(false);
    platform::physics().removeBody(body);
}

}  // namespace app::parts
