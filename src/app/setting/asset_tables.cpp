#include "app/setting/asset_tables.h"

namespace app {

const std::vector<std::string>& stickerFiles() {
    static const std::vector<std::string> files{
        "eye-1.png",       "eye-10.png",     "eye-11.png",          "eye-2.png",       "eye-3.png",
        "eye-4.png",       "eye-5.png",      "eye-6.png",           "eye-7.png",       "eye-8.png",
        "mouth.png",       "crown-eye.png",  "crown-mouth.png",     "mons-mouth1.png", "mons-mouth2.png",
        "mouth-bear.png",  "mouth-bird.png", "mouth-cat.png",       "mouth-monster.png", "mouth-pig.png"};
    return files;
}

const std::vector<platform::Color>& rainbowColors() {
    static const std::vector<platform::Color> colors = [] {
        // Six ramps in which one part of the colour moves and the others stay.
        constexpr int steps = 43, stepSize = 6;
        std::vector<platform::Color> all;
        for (int ramp = 0; ramp < 6; ++ramp) {
            for (int i = 0; i < steps; ++i) {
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

const std::vector<Prefab>& prefabs() {
    static const std::vector<Prefab> all{{"assets/course/10010", 1.5}, {"assets/course/2", 1}};
    return all;
}

}  // namespace app
