#include "app/ui/scene_build/boards/marble_flights.h"

#include "app/ui/scene_build/machine/machine_camera.h"
#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/graphics/paint.h"

namespace app {

using platform::DisplayObject;
using platform::Point;
using platform::Rect;
using platform::Ref;

namespace {
constexpr double initRatio = 0.05, ratioGrowth = 1.05;
constexpr double arrivalDistance = 20;
}  // namespace

Ref<Rect> MarbleFlights::newSlot(platform::Group* parent, const parts::Base& marble, double size) {
    auto slot = parent->add<Rect>(size, size);
    slot->setVisible(false);
    if (marble.surface) lib::copyLook(*marble.surface, *slot);
    return slot;
}

void MarbleFlights::start(Ref<DisplayObject> flying, const Trail& trail, Point from, DisplayObject* slot,
                          const parts::Base& marble) {
    platform::Group* world = mgr.worktable.workGroup();
    world->insert(flying);
    flying->setPosition(world->contentToLocal(from));
    auto ribbon = std::make_shared<lib::TrailRenderer>(
        flying,
        lib::TrailRenderer::Options{.parent = mgr.tracerGroup(), .color = trail.color, .trailAlpha = trail.alpha});
    flyingPairs.push_back({flying, slot, marble.getPhysicObject(), std::move(ribbon), initRatio});
    platform::programEvents().listen<platform::FrameEvent>(
        this, [this](platform::FrameEvent& event) { enterFrame(event); });
}

void MarbleFlights::enterFrame(const platform::FrameEvent& event) {
    for (std::size_t i = 0; i < flyingPairs.size();) {
        if (advance(flyingPairs[i])) {
            flyingPairs[i++].trail->enterFrame(event);
            continue;
        }
        Flight arrived = flyingPairs[i];
        flyingPairs.erase(flyingPairs.begin() + static_cast<long>(i));
        arrived.flying->removeSelf();
        arrived.slot->setVisible(true);
        DisplayObject* marble = arrived.marble.get();
        if (marble && mgr.camera) mgr.camera->changeCameraFocusObjectToNearby(marble);
    }
    if (flyingPairs.empty()) platform::programEvents().unlistenAll(this);
}

bool MarbleFlights::advance(Flight& flight) {
    if (!flight.flying->parent()) return false;
    Point target = flight.flying->parent()->contentToLocal(flight.slot->localToContent({}));
    Point way = target - flight.flying->position();
    if (way.x * way.x + way.y * way.y < arrivalDistance * arrivalDistance) return false;
    flight.flying->setPosition(flight.flying->position() + way * flight.ratio);
    flight.ratio = std::min(flight.ratio * ratioGrowth, 1.0);
    return true;
}

void MarbleFlights::clear() {
    platform::programEvents().unlistenAll(this);
    for (const Flight& flight : flyingPairs) flight.flying->removeSelf();
    flyingPairs.clear();
}

}  // namespace app
