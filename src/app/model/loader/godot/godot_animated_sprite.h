#pragma once

#include "platform/json.h"
#include "platform/shapes.h"

namespace app {

// Plays the frames of a level file's record. They lie in one sheet, or each is a picture of its own.
platform::Ref<platform::Shape> createAnimatedSprite(const platform::Json& record);

}  // namespace app
