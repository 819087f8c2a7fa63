#pragma once

#include <optional>
#include <string>

#include "platform/basics/color.h"

namespace lib::skeleton {

enum class BlendMode { normal, additive, multiply, screen };

struct SlotData {
    int index = 0;
    std::string name;
    int bone = 0;
    platform::Color color;
    std::optional<platform::Color> darkColor;
    std::string attachmentName;  // "" = empty in the setup pose
    BlendMode blendMode = BlendMode::normal;
};

}  // namespace lib::skeleton
