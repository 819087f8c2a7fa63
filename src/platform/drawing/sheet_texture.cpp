#include "platform/drawing/sheet_texture.h"

#include "platform/drawing/texture_pixels.h"

namespace platform {

void treatAsSheet(Texture& texture) {
    texture.pixels()->isSmoothWhenSmall = false;
    texture.pixels()->isSheet = true;
}

}  // namespace platform
