#include "app/ui/scene_build/scripts/launcher.h"

#include "app/ui/scene_build/records/elements_list.h"
#include "platform/program/events.h"

namespace app::parts {

using platform::FrameEvent;

void Launcher::start(IMachine& machine) {
    Beam::start(machine);
    prevFrame = {};
}

void Launcher::create(IMachine& machine) {
    if (auto joint = platform::physics().pivot(machine.worldOrigin(), body, body->x(), body->y())) {
        joint->setMotorEnabled(true);
        joint->setMaxMotorTorque(params().number("maxMotorTorque", 430000));
        joint->setMotorSpeed(params().number("motorSpeed", 512) * (body->xScale() < 0 ? -1 : 1));
        machine.addJoint(joint);
    }
    platform::programEvents().listen<FrameEvent>(
        this, [this](FrameEvent& event) { enterFrame(event.deltaTime * 1000); });
}

void Launcher::enterFrame(double milliseconds) {
    if (prevFrame.paused) return;
    if (!prevFrame.firstEnter) prevFrame.pastTime += milliseconds;
    prevFrame.firstEnter = false;
    if (prevFrame.pastTime <= config::launcherTime * timeScale) return;
    stopClock();
    setVisible(false);
    platform::physics().removeBody(body);
}

void Launcher::stopClock() { platform::programEvents().unlisten<FrameEvent>(this); }

void Launcher::stop(bool noDetector) {
    stopClock();
    Beam::stop(noDetector);
}

void Launcher::onRemove() {
    stopClock();
    Beam::onRemove();
}

}  // namespace app::parts
