#pragma once

#include <array>
#include <string>
#include <vector>

#include "platform/basics/color.h"

namespace app {

// Files of the stickers, in the order in which the picker shows them.
const std::vector<std::string>& stickerFiles();

// Once round the rainbow, from red to red: what a colour-changing brush paints with.
const std::vector<platform::Color>& rainbowColors();

// Two boxes of colours to choose from. One colour of each is chosen at first.
struct Swatch {
    const char* filename;  // of its picture
    const char* color;     // "#ad0000"
    bool selected = false;
};
const std::vector<std::vector<Swatch>>& colors();

// The levels of the game by levels.
struct LevelSetting {
    const char* levelId;
    std::array<int, 3> time;  // seconds: fast, good, slow
    const char* bkg;          // the landscape behind it
    bool blur = false;
    int coin = 10;
};
const std::vector<LevelSetting>& levelsSetting();

// Vehicles that a level may let drive through: the folder of a creation, and its size.
struct Prefab {
    const char* name;
    double scale;
};
const std::vector<Prefab>& prefabs();

}  // namespace app
