#pragma once

#include <functional>

#include "lib/ui/popup.h"
#include "platform/files/json.h"

namespace app {

class MyScene;

// The levels of the game by levels, in pages of eight.
namespace level_select {

// Told by the list when a level was chosen.
struct LevelSelect {
    int pageNo;      // from 1
    int levelIndex;  // from 1
    platform::Json levelInfo;
};

// The records come from levelSetting(). Its owner lets it in.
platform::Ref<lib::Popup> create(MyScene& scene, platform::Group* parent, std::function<void()> onClose = {});

}  // namespace level_select

// What the game by levels knows of its levels. Nobody fills it yet: then the list is empty.
struct LevelConfig {
    std::vector<platform::Json> levelSetting;  // records with a "levelId"
    int currentLevel = 1;
    int levelSelectPage = 1;  // after the last turn
};
LevelConfig& levelConfig();

}  // namespace app
