#pragma once

#include <functional>
#include <string>

#include "platform/display/display.h"
#include "platform/files/folder.h"

namespace app {

class MyScene;

// Builds a saved machine part by part over the screen, and runs it. Answers what covers the screen until it is closed,
// by the player or with removeSelf().
using OpenReplay = std::function<platform::Group*(MyScene& scene, const std::string& dataPath, platform::Folder folder)>;

// How the screens with machines to watch open one. While it is empty, they offer none.
OpenReplay& openReplay();

}  // namespace app
