#include "app/ui/scene_build/scripts/marbles/water_rect.h"

#include "app/ui/scene_build/scripts/level_objects.h"
#include "platform/physics/particles.h"

namespace app::parts {
namespace {

constexpr double largest = 2048;  // units
constexpr int mostDrops = 2000;   // they still flow smoothly. A larger block rains

}  // namespace

void WaterRect::initialize(const PartRecord& info, const PartOptions& options) {
    Base::initialize(info, options);
    surface = &need<platform::Shape>(sprite("body"), "body");
    body = surface;
    resizeAxis.limitMaxWidth = resizeAxis.limitMaxHeight = largest;
}

void WaterRect::start(IMachine& machine) {
    Base::start(machine);
    body->setVisible(false);
}

void WaterRect::createParticleGroup(IMachine& machine) {
    platform::ParticleSystem* water = machine.particleSystem();
    if (!water) return;
    platform::ParticleGroup group;
    group.x = body->x();
    group.y = body->y();
    group.halfWidth = std::min(largest, std::abs(body->width() * body->xScale())) / 2;
    group.halfHeight = std::min(largest, std::abs(body->height() * body->yScale())) / 2;
    group.angle = body->rotation();
    group.color = surface->fill().color;
    group.color.a = 0.5f;
    group.lifetime = 36000;
    group.tellsContacts = true;
    group.most = mostDrops;
    water->createGroup(group);
}

void WaterRect::stop(bool noDetector) {
    Base::stop(noDetector);
    body->setVisible(true);
}

}  // namespace app::parts
