#pragma once

#include "platform/display/shapes.h"

namespace scripts {

// A picture that comes with the levels, by its path in the resource folder. One that is missing throws.
platform::Ref<platform::Rect> gamePicture(const std::string& path);

}  // namespace scripts
