#include "platform/basics/color.h"

#include <cmath>
#include <cstdio>

namespace platform {

namespace {

int digit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    return 0;
}

}  // namespace

Color Color::fromHex(std::string_view text) {
    std::string digits(text);
    std::erase_if(digits, [](char c) { return c == '#' || c == ' '; });
    digits.resize(8, 'F');
    auto channel = [&](int i) { return (digit(digits[i * 2]) * 16 + digit(digits[i * 2 + 1])) / 255.0f; };
    return {channel(0), channel(1), channel(2), channel(3)};
}

std::string Color::toHex() const {
    auto byte = [](float v) { return static_cast<int>(std::lround(std::fmin(std::fmax(v, 0.0f), 1.0f) * 255)); };
    char text[10];
    std::snprintf(text, sizeof text, "#%02x%02x%02x%02x", byte(r), byte(g), byte(b), byte(a));
    return text;
}

}  // namespace platform
