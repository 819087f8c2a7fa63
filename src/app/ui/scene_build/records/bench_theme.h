#pragma once

#include <string>

#include "app/ui/scene_build/records/materials.h"
#include "platform/files/json.h"

namespace app {

// A look of the whole bench: background, grid, music and materials. assets/parts/themes.json lists them.
struct BenchTheme {
    std::string name;
    std::string bgMusicName;  // "" = none of its own

    // What lies behind the machine: one of "color", "file" (a picture), "texture" (one that repeats), "dynamicTexture"
    // (one that drifts), "skybox" and "scene", with its value.
    std::string bkgKind;
    platform::Json bkg;

    bool gridVisible = false;
    std::string gridColor, axisColor;  // "" = as they are
    Theme matsDict;
};

const BenchTheme* findBenchTheme(const std::string& name);  // nullptr when there is none

}  // namespace app
