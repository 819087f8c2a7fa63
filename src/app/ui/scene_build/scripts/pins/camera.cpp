#include "app/ui/scene_build/scripts/pins/camera.h"

namespace app::parts {

void Camera::initialize(const PartRecord& info, const PartOptions& options) {
    LooseJoint::initialize(info, options);
    double side = std::max(body->width(), body->height());
    auto touchTarget = add<platform::Rect>(side, side);
    touchTarget->setVisible(false);
    touchTarget->setHitTestable(true);
}

void Camera::create(IMachine& machine) {
    Base::create(machine);
    platform::Point at = pointOf(body);
    auto hits = findHits(at);
    if (hits.empty()) return rest();
    stickTo(machine, hits[0], at);
    machine.setCameraFocusObject(hits[0]);
}

}  // namespace app::parts
