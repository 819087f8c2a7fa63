#pragma once

#include <string_view>

#include "platform/basics/color.h"

namespace lib {
using platform::Color;

// "#RRGGBB" or "#RRGGBBAA". What is missing reads as F.
inline Color HC(std::string_view text) { return Color::fromHex(text); }

}  // namespace lib
