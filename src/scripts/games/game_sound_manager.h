#pragma once

#include "lib/media/base_sound_list.h"

namespace scripts {

// The sounds of a game of its own. It remembers the music that it has started.
class GameSoundManager {
public:
    void tap();
    lib::SoundHandleRef startBg();
    void stopBg();
    lib::SoundHandleRef cut();  // for as long as something is cut

private:
    lib::SoundHandleRef bg;
};

}  // namespace scripts
