#pragma once

#include "platform/drawing/texture.h"

namespace platform {

// Tells that a texture is a sheet to draw on: it is always shown whole, upright and as large as it is. So nobody needs
// small copies of it, and what is drawn on it is seen only there: the rest of the screen isn't drawn anew.
void treatAsSheet(Texture& texture);

}  // namespace platform
