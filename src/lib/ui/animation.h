#pragma once

#include "platform/display/display.h"

namespace lib {

// One step of a pulse between 0.9 and 1.1 of an object's size, 72 calls long. All that pulse do so in step: every call
// takes them on.
void createBreatheEffect(platform::DisplayObject* object);

}  // namespace lib
