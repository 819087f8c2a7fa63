#pragma once

#include <string>
#include <vector>

#include "platform/basics/color.h"

namespace app {

// Files of the stickers, in the order in which the picker shows them.
const std::vector<std::string>& stickerFiles();

// Once round the rainbow, from red to red: what a colour-changing brush paints with.
const std::vector<platform::Color>& rainbowColors();

// Vehicles that a level may let drive through: the folder of a creation, and its size.
struct Prefab {
    const char* name;
    double scale;
};
const std::vector<Prefab>& prefabs();

}  // namespace app
