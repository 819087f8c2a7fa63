#pragma once

#include <memory>

#include "app/model/sound_manager.h"

namespace app {

class AudioPlayer;

// The sounds of building and cutting. They are silent until init() has loaded them.
class BuildSoundManager : public SoundManager {
public:
    BuildSoundManager();
    ~BuildSoundManager() override;
    void init() override;
    void destroy() override;

    // Each answers the play that it began, or nothing while it is silent.
    using Sound = lib::SoundHandleRef;
    Sound blockPick();        // a part starts to move
    Sound blockPlace();       // is put down
    Sound blockVanish();      // is gone
    Sound blockDelete();      // is thrown away
    Sound blockPlaceOk();     // fits its outline in a course
    Sound blockPlaceAllOk();  // and was the last one

    // While a finger cuts, faster is louder. The sound ends by itself when the finger rests.
    void cut(double speed);
    void stopCut();
    void cutComplete();

private:
    std::unique_ptr<AudioPlayer> cutAudio;
};

}  // namespace app
