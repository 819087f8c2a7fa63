#pragma once

#include <vector>

#include "platform/display/display.h"

namespace lib {

// Whether the content point lies on the body: from left, right, above and below, a ray to it must meet the body. A
// hollow that is open to one side is therefore not on it, a closed hole is.
bool isOnBody(double x, double y, platform::DisplayObject* body);
// All bodies of which this holds for a point in the coordinates of the bodies.
std::vector<platform::DisplayObject*> queryRegion(double x, double y);

// The common centre of mass of several bodies, in the physics' own coordinates. Throws when there are none.
platform::Point getMassCenter(const std::vector<platform::DisplayObject*>& bodies);

}  // namespace lib
