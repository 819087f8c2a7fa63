#pragma once

#include "platform/display/shapes.h"
#include "scripts/action.h"

namespace scripts {

// A joint that holds or drives a level object, with the unseen body that it is fixed to and the watch over it.
class JointRecord : public Kept {
public:
    platform::Ref<platform::Joint> joint;
    platform::Ref<platform::DisplayObject> anchor;  // only when it was made for this joint
    WatchRef watch;

    void removeSelf() override;
};

// An unseen body that stands still and touches nothing, above the object's neighbours.
platform::Ref<platform::Rect> newAnchor(const LevelObject& object, platform::Point at, double size, double density);

void setBodyType(const LevelObject& object, platform::BodyType type);  // of one that has a body

}  // namespace scripts
