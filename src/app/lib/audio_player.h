#pragma once

#include <string>

#include "lib/media/base_sound_list.h"

namespace app {

// Keeps one sound going while it is asked for again and again (a moving finger), and pauses it as soon as the asking
// stops.
class AudioPlayer {
public:
    explicit AudioPlayer(const std::string& id);
    ~AudioPlayer();
    AudioPlayer(const AudioPlayer&) = delete;
    AudioPlayer& operator=(const AudioPlayer&) = delete;

    void play();                  // holds the sound for the next 150 ms
    void setSpeed(double level);  // its volume goes a fifth of the way there
    void stop();

private:
    void frame(double ms);

    std::string id;
    double volume;
    double limitTimer, timePast = 0;
    bool isPlaying = false;
    lib::SoundHandleRef soundController;
};

}  // namespace app
