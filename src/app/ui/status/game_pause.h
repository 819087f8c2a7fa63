#pragma once

#include <functional>

#include "app/ui/status/level_select.h"

// The pause popup of the game by levels.
namespace app::game_pause {

struct Callbacks {
    std::function<void()> onResume, onExit, onReplay;
    std::function<void(const platform::Json& level)> onLevel;  // another one was chosen
};
platform::Ref<lib::Popup> create(MyScene& scene, platform::Group* parent, Callbacks callbacks);

}  // namespace app::game_pause
