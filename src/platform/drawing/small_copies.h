#pragma once

#include "platform/drawing/texture.h"

namespace platform {

// A picture that is shown smaller than it is looks smooth by the small copies that are made after every change. One that
// is often drawn into, and never shown so, does without.
void keepNoSmallCopies(Texture& texture);

}  // namespace platform
