#include "app/ui/scene_build/scripts/links/conveyor_belt.h"

#include <numbers>

#include "app/ui/scene_build/scripts/level_objects.h"

namespace app::parts {

using platform::DisplayObject;

void ConveyorBelt::initialize(const PartRecord& info, const PartOptions& options) {
    Base::initialize(info, options);
    resizing = Resizing::even;  // its wheels stay round
    belt = &need<DisplayObject>(sprite("belt1"), "belt1");
    gear1 = &need<DisplayObject>(sprite("body1"), "body1");
    gear2 = &need<DisplayObject>(sprite("body2"), "body2");
    body = belt;
    sprite("belt1")->isJoinable = true;
}

platform::Point ConveyorBelt::getWH() const { return {belt->width(), belt->height()}; }

void ConveyorBelt::start(IMachine& machine) {
    const bool isMirrored = xScale() < 0;
    Base::start(machine);
    // Seen in a mirror the wheels turn the other way.
    for (const char* name : {"axle1", "axle2"})
        if (GodotJoint* axle = loader->jointWithUniqueName(name); axle && isMirrored && axle->getPhysicsJoint())
            axle->getPhysicsJoint()->setMotorSpeed(-axle->getPhysicsJoint()->motorSpeed());
    belt->listen<platform::PreCollisionEvent>(this, [this](platform::PreCollisionEvent& event) {
        if (platform::Body* carried = event.other->body())
            carried->setLinearVelocity(surfaceSpeed(), carried->linearVelocity().y);
    });
}

// Units a second, to the right.
double ConveyorBelt::surfaceSpeed() const {
    const platform::Body* wheel = gear1->body();
    return wheel ? wheel->angularVelocity() * std::numbers::pi / 180 * gear1->width() * std::abs(gear1->xScale()) / 2 : 0;
}

void ConveyorBelt::stop(bool noDetector) {
    belt->unlisten<platform::PreCollisionEvent>(this);
    Base::stop(noDetector);
}

}  // namespace app::parts
