#pragma once

#include <string>

namespace app {

// The screen to which the game by levels goes back, for the whole run: "gallery", "select" or "home".
void setGameBackScene(const std::string& sceneName);
std::string getGameBackScene();

}  // namespace app
