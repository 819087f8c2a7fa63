#pragma once

#include "app/model/scene_info.h"

namespace app {

// Tells the program of every screen. A new one gets its line in scenes.cpp.
void defineScenes();
SceneInfo firstScene();

}  // namespace app
