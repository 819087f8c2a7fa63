#include "app/ui/scene_build/scripts/pins/force_gear_left_right.h"

#include "app/lib/image.h"
#include "app/ui/scene_build/scripts/level_objects.h"

namespace app::parts {
namespace {

constexpr double swing = 90;  // degrees to each side
constexpr double holdOffTime = 340;  // ms in which it may leave the end of its swing before it can turn back again
constexpr double signSize = 72;

}  // namespace

// It shares the level of the gear without a motor, but its axle tells what it does.
void ForceGearLeftRight::initialize(const PartRecord& info, const PartOptions& options) {
    Gear::initialize(info, options);
    auto& axle = need<platform::Shape>(anchor, "anchor");
    axle.setSize(signSize, signSize);
    image::repeatFill(&axle, "assets/levels/godot/connectors/motor-swing-view.png");
}

void ForceGearLeftRight::create(IMachine& machine) {
    Gear::create(machine);
    holdOff = 0;
}

void ForceGearLeftRight::tick(double ms) {
    Gear::tick(ms);
    if (!motor) return;
    if (holdOff > 0) {
        holdOff -= ms;
    } else if (std::abs(motor->jointAngle()) >= swing) {
        motor->setMotorSpeed(-motor->motorSpeed());
        holdOff = holdOffTime;
    }
}

}  // namespace app::parts
