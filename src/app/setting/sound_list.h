#pragma once

#include "lib/media/base_sound_list.h"

namespace app {

// Every sound of the game, by name: soundLoader().play("touch").
lib::BaseSoundList& soundLoader();

}  // namespace app
