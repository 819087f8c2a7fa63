#pragma once

#include <string_view>

#include "platform/basics/color.h"

namespace lib {
using platform::Color;

// "#RRGGBB" or "#RRGGBBAA". What is missing reads as F.
inline Color HC(std::string_view text) { return Color::fromHex(text); }

namespace mod_color {
struct Bytes {
    int r, g, b;  // 0 to 255
};
Bytes fromHex2(std::string_view text);
Color fromRGB(double r, double g, double b);  // 0 to 255; throws std::out_of_range for anything else
Color random();
}  // namespace mod_color

}  // namespace lib
