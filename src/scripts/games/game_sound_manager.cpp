#include "scripts/games/game_sound_manager.h"

#include "app/setting/sound_list.h"

namespace scripts {

void GameSoundManager::tap() { app::soundLoader().play("touch"); }

lib::SoundHandleRef GameSoundManager::startBg() { return bg = app::soundLoader().play("bg"); }

void GameSoundManager::stopBg() {
    if (auto playing = std::exchange(bg, nullptr)) playing->stop();
}

lib::SoundHandleRef GameSoundManager::cut() { return app::soundLoader().play("cut_moving", {.loops = -1}); }

}  // namespace scripts
