#pragma once

#include <optional>

#include "lib/game/camera.h"

namespace lib::camera_draggable {

struct Bounds {
    std::optional<double> left, right, up, down;
};

// Lets a finger drag the view: an unseen handle as large as the object lies over it, and the camera follows that. It
// begins at this position in the object's parent, stays within the bounds, and goes with the camera's removeSelf().
void draggable(Camera& camera, platform::DisplayObject* object, const Bounds& bounds, platform::Point position);

}  // namespace lib::camera_draggable
