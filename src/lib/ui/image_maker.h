#pragma once

#include <functional>
#include <string>

#include "platform/display/shapes.h"

namespace lib {

// Makes the images of buttons and pagers from a path of the resource folder. The program puts its own maker here, which
// knows sprites and the listed size of every image; until then images come at their natural size. Answers nullptr for
// a missing one.
std::function<platform::Ref<platform::Rect>(const std::string& path)>& imageMaker();

}  // namespace lib
