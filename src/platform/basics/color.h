#pragma once

#include <string>
#include <string_view>

namespace platform {

// Straight (not premultiplied) colour, 0 to 1. Alpha 0 keeps its red, green and blue: some callers read it as a signal.
struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    friend bool operator==(const Color& x, const Color& y) {
        return x.r == y.r && x.g == y.g && x.b == y.b && x.a == y.a;
    }

    // "#RRGGBB" or "#RRGGBBAA", with or without "#" and blanks. Missing digits count as F, anything else as 0.
    static Color fromHex(std::string_view text);
    std::string toHex() const;
};

}  // namespace platform
