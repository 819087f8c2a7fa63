#pragma once

#include "lib/media/sound_store.h"

namespace app {

// Every sound of the game, by name: soundLoader().play("touch").
lib::SoundStore& soundLoader();

}  // namespace app
