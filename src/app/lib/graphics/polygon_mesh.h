#pragma once

#include "lib/polygon/polygon.h"
#include "platform/display/shapes.h"

namespace app {

// The inside of an outline as triangles, around the middle of its box. The corners of a texture lie on those of the
// box. Its edge is smooth. Throws for an outline that can't be filled.
platform::Ref<platform::Mesh> polygonMesh(const lib::Polygon& polygon);

}  // namespace app
