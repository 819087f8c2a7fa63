#include "platform/drawing/small_copies.h"

#include "platform/drawing/texture_pixels.h"

namespace platform {

void keepNoSmallCopies(Texture& texture) { texture.pixels()->isSmoothWhenSmall = false; }

}  // namespace platform
