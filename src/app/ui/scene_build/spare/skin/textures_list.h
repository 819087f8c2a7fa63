#pragma once

#include <vector>

#include "app/ui/scene_build/cutting/material_list.h"

namespace app {

// The papers that picture skins are cut out of.
std::vector<CutMaterial>& texturesList();

}  // namespace app
