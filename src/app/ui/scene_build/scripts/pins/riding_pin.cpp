#include "app/ui/scene_build/scripts/pins/riding_pin.h"

#include "lib/graphics/trail_renderer.h"

namespace app::parts {

using platform::DisplayObject;
using platform::Point;

bool RidingPin::touchContains(double x, double y) const {
    const Point at = contentToLocal({x, y});
    const double reach = std::max(body->width(), body->height()) / 2;
    return std::abs(at.x) <= reach && std::abs(at.y) <= reach;
}

void RidingPin::create(IMachine& machine) {
    Base::create(machine);
    const Point at = pointOf(body);
    const std::vector<DisplayObject*> hits = findHits(at);
    if (hits.empty()) return rest();
    stickTo(machine, hits[0], at);
    onRide(machine, *hits[0]);
}

void TouchJoint::onRide(IMachine& machine, DisplayObject& body) { machine.addToDragger(&body); }

Tracer::Tracer() = default;
Tracer::~Tracer() = default;

void Tracer::create(IMachine& machine) {
    RidingPin::create(machine);
    if (!machine.tracerGroup()) return;
    trailRenderer = std::make_unique<lib::TrailRenderer>(
        view, lib::TrailRenderer::Options{.parent = machine.tracerGroup(), .color = "#ffffff", .fadeTime = 500});
    trailRenderer->start();
}

void Tracer::onBeforeStop() {
    trailRenderer.reset();
    RidingPin::onBeforeStop();
}

void Tracer::onRemove() {
    trailRenderer.reset();
    RidingPin::onRemove();
}

}  // namespace app::parts
