#include "app/lib/game_back_scene.h"

#include "app/lib/scene_helper.h"

namespace app {

namespace {

constexpr const char* variable = "gameBackScene";
constexpr const char* names[] = {"home", "gallery", "select"};

}  // namespace

void setGameBackScene(const std::string& sceneName) {
    int back = 0;
    for (int i : {2, 1})
        if (sceneName.find(names[i]) != std::string::npos) back = i;
    setVariable(variable, back);
}

std::string getGameBackScene() { return names[getVariable(variable, 0)]; }

}  // namespace app
