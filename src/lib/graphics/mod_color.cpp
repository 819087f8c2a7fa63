#include "lib/graphics/mod_color.h"

#include <random>
#include <stdexcept>

namespace lib::mod_color {

Bytes fromHex2(std::string_view text) {
    const Color color = Color::fromHex(text);
    auto byte = [](float part) { return static_cast<int>(std::lround(part * 255)); };
    return {byte(color.r), byte(color.g), byte(color.b)};
}

Color fromRGB(double r, double g, double b) {
    for (double value : {r, g, b})
        if (!(value >= 0 && value <= 255))
            throw std::out_of_range("value " + std::to_string(value) + " is not in the range 0 - 255");
    return {static_cast<float>(r / 255), static_cast<float>(g / 255), static_cast<float>(b / 255)};
}

Color random() {
    static std::mt19937 dice{std::random_device{}()};
    auto part = [] { return std::uniform_real_distribution<float>(0, 1)(dice); };
    return {part(), part(), part()};
}

}  // namespace lib::mod_color
