#include "app/lib/audio_player.h"

#include "app/setting/sound_list.h"
#include "lib/collections/helper.h"
#include "platform/events.h"

namespace app {
namespace {

constexpr double holdTime = 150;
// The sound is heard from its beginning once, then the stretch between these two goes round.
constexpr double loopStart = 200;
constexpr double loopLength = 1077.75;
constexpr double share = 0.2;  // of the way to the wanted volume, each time

}  // namespace

AudioPlayer::AudioPlayer(const std::string& id) : id(id), limitTimer(holdTime) {
    const lib::SoundEntry* entry = soundLoader().getInfo(id);
    volume = entry ? entry->volume : 1;
    platform::programEvents().listen<platform::FrameEvent>(
        this, [this](platform::FrameEvent& event) { frame(event.deltaTime * 1000); });
}

AudioPlayer::~AudioPlayer() { platform::programEvents().unlistenAll(this); }

void AudioPlayer::frame(double ms) {
    if (!sound || !isPlaying) return;
    limitTimer -= ms;
    if (limitTimer <= 0) {
        limitTimer = holdTime;
        isPlaying = false;
        sound->pause();
        return;
    }
    timePast += ms;
    if (timePast < loopLength) return;
    timePast = 0;
    platform::audio::seek(sound->channel(), loopStart);
}

void AudioPlayer::play() {
    if (!isPlaying && sound) sound->resume();
    isPlaying = true;
    limitTimer = holdTime;
    if (!sound || !sound->isPlaying()) sound = soundLoader().play(id);
}

void AudioPlayer::setSpeed(double level) {
    if (!sound || !sound->isPlaying()) return;
    double present = platform::audio::volume(sound->channel());
    platform::audio::setVolume(sound->channel(), lib::clamp(present + (level - present) * share, 0, volume));
}

void AudioPlayer::stop() {
    soundLoader().stop(id);
    sound = nullptr;
}

}  // namespace app
