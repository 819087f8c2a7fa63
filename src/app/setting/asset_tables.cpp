/*
 * Holds fixed tables for drawing and for the levels. Each function builds its table at the first
 * call and hands out the same one by const reference from then on, so callers may keep the
 * reference. The rainbow is calculated; the others are written out.
 */
#include "app/setting/asset_tables.h"

namespace app {

// The order is not by number: "eye-10.png" and "eye-11.png" stand before "eye-2.png". Moving an
// entry moves it in the picker.
const std::vector<std::string>& stickerFiles() {
    static const std::vector<std::string> files{
        "eye-1.png",       "eye-10.png",     "eye-11.png",          "eye-2.png",       "eye-3.png",
        "eye-4.png",       "eye-5.png",      "eye-6.png",           "eye-7.png",       "eye-8.png",
        "mouth.png",       "crown-eye.png",  "crown-mouth.png",     "mons-mouth1.png", "mons-mouth2.png",
        "mouth-bear.png",  "mouth-bird.png", "mouth-cat.png",       "mouth-monster.png", "mouth-pig.png"};
    return files;
}

const std::vector<platform::Color>& rainbowColors() {
    // The two constants belong together: the last step is 42 * 6 = 252, just below 255. One step
    // more would give 258 and push a part of the colour above 1.
    static const std::vector<platform::Color> colors = [] {
        // Six ramps in which one part of the colour moves and the others stay.
        constexpr int steps = 43, stepSize = 6;
        std::vector<platform::Color> all;
        for (int ramp = 0; ramp < 6; ++ramp) {
            for (int i = 0; i < steps; ++i) {
                // `up` runs from 0 to 252/255 and `down` runs the same way back. The first ramp
                // begins at pure red {1, 0, 0} and the sixth ends there, so painting can start
                // over without a jump. In all there are 6 * 43 = 258 colours.
                float up = i * stepSize / 255.f, down = (steps - 1 - i) * stepSize / 255.f;
                const platform::Color ramps[] = {{1, up, 0, 1}, {down, 1, 0, 1}, {0, 1, up, 1},
                                                 {0, down, 1, 1}, {up, 0, 1, 1}, {1, 0, down, 1}};
                all.push_back(ramps[ramp]);
            }
        }
        return all;
    }();
    return colors;
}

// The outer list holds the boxes, the inner ones their swatches, which share one picture and
// differ in colour. The `true` marks the first choice, "#0f0f0f" in one box and "#181519" in the
// other; to change it, move the mark so that each box keeps exactly one.
const std::vector<std::vector<Swatch>>& colors() {
    static const std::vector<std::vector<Swatch>> palettes{
        {{"1.png", "#eeb300"}, {"1.png", "#0b611d"}, {"1.png", "#60b041"}, {"1.png", "#6c4422"}, {"1.png", "#dd9102"},
         {"1.png", "#e35915"}, {"1.png", "#0f0f0f", true}, {"1.png", "#8b8680"}, {"1.png", "#ad0000"},
         {"1.png", "#00479d"}, {"1.png", "#0087d9"}, {"1.png", "#f672b6"}, {"1.png", "#580471"}},
        {{"2.png", "#2ba3ec"}, {"2.png", "#ffca2d"}, {"2.png", "#6bbe61"}, {"2.png", "#037c47"}, {"2.png", "#8f5b2f"},
         {"2.png", "#faae1e"}, {"2.png", "#ff692a"}, {"2.png", "#181519", true}, {"2.png", "#a0a0a0"},
         {"2.png", "#d9170e"}, {"2.png", "#0066cc"}, {"2.png", "#feb2d9"}, {"2.png", "#6f2a83"}, {"2.png", "#f2ede9"}}};
    return palettes;
}

// The three times rise within each row: level 8 has 80, 120 and 140 seconds. No row names `blur`
// or `coin`, so every level has false and 10.
const std::vector<LevelSetting>& levelsSetting() {
    static const std::vector<LevelSetting> levels{
        {"1", {65, 75, 85}, "new1_jungle"},     {"2", {45, 55, 65}, "new1_jungle"},
        {"3", {65, 80, 100}, "new1_jungle"},    {"4", {60, 70, 80}, "new1_desert"},
        {"5", {65, 75, 85}, "new1_desert"},     {"6", {60, 70, 80}, "new1_desert"},
        {"7", {70, 80, 90}, "new1_sea"},        {"8", {80, 120, 140}, "new1_desert"},
        {"9", {70, 90, 105}, "new1_desert"},    {"10", {70, 80, 90}, "new1_desert"},
        {"11", {100, 120, 150}, "new1_desert"}, {"12", {80, 90, 100}, "new1_sea"},
        {"13", {100, 130, 160}, "new1_desert"}, {"14", {80, 90, 100}, "new1_snow"},
        {"15", {110, 130, 150}, "new1_snow"},   {"16", {120, 140, 160}, "new1_snow"}};
    return levels;
}

const std::vector<Prefab>& prefabs() {
    static const std::vector<Prefab> all{{"assets/course/10010", 1.5}, {"assets/course/2", 1}};
    return all;
}

}  // namespace app
