#pragma once

#include "platform/display.h"

namespace app::parts {

// Regions, launchers and pipes lie beneath all other parts; else everything keeps its place. Then every part is told its
// own, from 1.
void keepDrawingOrder(platform::Group& parts);

}  // namespace app::parts
