#include "app/ui/scene_build/scripts/force_gear_left_right.h"

namespace app::parts {
namespace {

constexpr double swing = 90;  // degrees to each side
constexpr int holdOffTicks = 21;

}  // namespace

void ForceGearLeftRight::create(IMachine& machine) {
    Gear::create(machine);
    holdOff = 0;
    platform::programEvents().listen<platform::FrameEvent>(this, [this] { enterFrame(); });
}

void ForceGearLeftRight::stop(bool noDetector) {
    platform::programEvents().unlisten<platform::FrameEvent>(this);
    Gear::stop(noDetector);
}

void ForceGearLeftRight::enterFrame() {
    if (!motor) return;
    if (holdOff > 0) {
        --holdOff;
    } else if (std::abs(motor->jointAngle()) >= swing) {
        motor->setMotorSpeed(-motor->motorSpeed());
        holdOff = holdOffTicks;
    }
}

}  // namespace app::parts
