#include "scripts/actions/joint_record.h"

namespace scripts {

void JointRecord::removeSelf() {
    if (watch) watch->removeSelf();
    if (joint) joint->removeSelf();
    if (anchor) anchor->removeSelf();
    joint = nullptr;
    anchor = nullptr;
}

platform::Ref<platform::Rect> newAnchor(const LevelObject& object, platform::Point at, double size, double density) {
    auto anchor = platform::make<platform::Rect>(at.x, at.y, size, size);
    anchor->setVisible(false);
    if (platform::Group* parent = object.view->parent()) parent->insert(anchor);
    platform::Fixture fixture;
    fixture.density = density;
    fixture.isSensor = true;
    fixture.filter.groupIndex = -1;
    platform::physics().addBody(anchor, platform::BodyType::fixed, {fixture});
    return anchor;
}

void setBodyType(const LevelObject& object, platform::BodyType type) {
    if (platform::Body* body = object.view->body()) body->setType(type);
}

}  // namespace scripts
