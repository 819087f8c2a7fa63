#pragma once

#include <string>

#include "platform/display/shapes.h"

// Marks for whoever looks for a fault: they lie on top of the stage and go by themselves.
namespace lib {

platform::Ref<platform::Rect> rangeDisplay(const platform::Bounds& box, double ms = 1500);
platform::Ref<platform::Circle> pointDisplay(platform::Point at, double ms = 3000);
void valueDisplay(const std::string& text, platform::Point at, double ms = 3000);

}  // namespace lib
