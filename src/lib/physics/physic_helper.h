#pragma once

#include "platform/display/display.h"

namespace lib {

// Whether the content point lies on the body: from left, right, above and below, a ray to it must meet the body. A
// hollow that is open to one side is therefore not on it, a closed hole is.
bool isOnBody(double x, double y, platform::DisplayObject* body);

}  // namespace lib
