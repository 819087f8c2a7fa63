#pragma once

#include <memory>
#include <string>

#include "lib/media/base_sound_list.h"

namespace lib {
class TimerManager;
}

namespace app {

// The sounds of a screen, and the one background music of the game, which goes on from screen to screen. Screens with
// sounds of their own derive from it and put theirs in place of the scene's `sndMgr`. While the player has switched the
// music off, all other calls about music do nothing.
class SoundManager {
public:
    virtual ~SoundManager() = default;
    virtual void init() {}     // loads what the screen needs
    virtual void destroy() {}  // and lets go of it

    void tap();
    void flip();  // a page turns

    // Starts the game's own music, or brings it back to full volume when it plays already. Answers the music that this
    // screen started last.
    lib::SoundHandleRef startCommonBg();
    // The old music fades out, then the new one begins. What plays already goes on.
    void changeCommonBg(lib::TimerManager& timerMgr, const std::string& id);
    void changeToDefaultCommonBg(lib::TimerManager& timerMgr) { changeCommonBg(timerMgr, "build_default"); }
    void fadeCommonBg(double volume = 0.5);
    void restoreCommonBg();
    void stopCommonBg(double ms = 1000);
    // After the player has switched the music on or off: brings it back, or makes it silent.
    void followMusicSwitch();

    void stopAll();  // the music too

private:
    std::shared_ptr<lib::SoundHandleRef> music = std::make_shared<lib::SoundHandleRef>();  // a change comes later
};

}  // namespace app
