#include "app/lib/audio_player.h"

#include "app/setting/sound_list.h"
#include "lib/collections/helper.h"
#include "platform/program/events.h"

namespace app {
namespace {

constexpr double limit = 150;
// The sound is heard from its beginning once, then the stretch between these two goes round.
constexpr double seekTime = 200;
constexpr double duration = 1077.75;
constexpr double share = 0.2;  // of the way to the wanted volume, each time

}  // namespace

AudioPlayer::AudioPlayer(const std::string& id) : id(id), limitTimer(limit) {
    const lib::SoundEntry* entry = soundLoader().getInfo(id);
    volume = entry ? entry->volume : 1;
    platform::programEvents().listen<platform::FrameEvent>(
        this, [this](platform::FrameEvent& event) { frame(event.deltaTime * 1000); });
}

AudioPlayer::~AudioPlayer() { platform::programEvents().unlistenAll(this); }

void AudioPlayer::frame(double ms) {
    if (!soundController || !isPlaying) return;
    limitTimer -= ms;
    if (limitTimer <= 0) {
        limitTimer = limit;
        isPlaying = false;
        soundController->pause();
        return;
    }
    timePast += ms;
    if (timePast < duration) return;
    timePast = 0;
    platform::audio::seek(soundController->channel(), seekTime);
}

void AudioPlayer::play() {
    if (!isPlaying && soundController) soundController->resume();
    isPlaying = true;
    limitTimer = limit;
    if (!soundController || !soundController->isPlaying()) soundController = soundLoader().play(id);
}

void AudioPlayer::setSpeed(double level) {
    if (!soundController || !soundController->isPlaying()) return;
    double present = platform::audio::volume(soundController->channel());
    platform::audio::setVolume(soundController->channel(), lib::clamp(present + (level - present) * share, 0, volume));
}

void AudioPlayer::stop() {
    soundLoader().stop(id);
    soundController = nullptr;
}

}  // namespace app
