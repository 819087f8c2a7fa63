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

    void blockPick();    // a part starts to move
    void blockPlace();   // is put down
    void blockVanish();  // is gone
    void blockPlaceOk();     // fits its outline in a course
    void blockPlaceAllOk();  // and was the last one

    // While a finger cuts, faster is louder. The sound ends by itself when the finger rests.
    void cut(double speed);
    void stopCut();
    void cutComplete();

private:
    std::unique_ptr<AudioPlayer> cutAudio;
};

}  // namespace app
