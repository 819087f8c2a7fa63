#pragma once

#include "platform/display/display.h"

namespace lib {
class TransitionManager;
}

namespace app {

// An endless pulse around the object's present scale. It ends with the object, and with the manager's transitions.
void breath(platform::DisplayObject* object, double time, double delta, lib::TransitionManager* manager = nullptr);

}  // namespace app
