#include "app/model/sound_manager.h"

#include "app/setting/sound_list.h"
#include "lib/system/app_config.h"
#include "lib/system/timer_manager.h"

namespace app {
namespace audio = platform::audio;

namespace {

constexpr int musicChannel = 1;
constexpr double fadeTime = 500;
constexpr double changeDelay = 550;  // the old music is gone by then
constexpr double firstFadeIn = 2000;
constexpr double switchTime = 1000;

double musicVolume = 1;
// A change that was asked for and is not heard yet. It belongs to the screen that asked: when that one hides, the timer
// ends and the mark stays, so the next request begins anew.
platform::TimerRef pendingChange;

lib::SoundHandleRef startMusic(const std::string& id, double fadeIn) {
    audio::rewind(musicChannel);
    return soundLoader().play(id, {.channel = musicChannel, .volume = musicVolume, .loops = -1, .fadeIn = fadeIn});
}

// With the change goes what still fades out for it.
void dropPendingChange() {
    if (!pendingChange) return;
    std::exchange(pendingChange, nullptr)->cancel();
    soundLoader().stopChannel(musicChannel);
}

bool isHeard(const std::string& id) {
    return audio::isActive(musicChannel) && !soundLoader().findChannelWithTheSameName(id).empty();
}

bool isMusicOn() { return lib::appConfig().musicState; }

}  // namespace

void SoundManager::tap() { soundLoader().play("touch"); }
void SoundManager::flip() { soundLoader().play("paging"); }

lib::SoundHandleRef SoundManager::startCommonBg() {
    if (!isMusicOn()) return *music;
    dropPendingChange();
    if (isHeard("bg")) {
        restoreCommonBg();
        return *music;
    }
    musicVolume = 1;
    soundLoader().stopChannel(musicChannel);
    return *music = startMusic("bg", firstFadeIn);
}

void SoundManager::changeCommonBg(lib::TimerManager& timerMgr, const std::string& id) {
    // A theme without music of its own keeps what plays.
    if (!isMusicOn() || !soundLoader().getInfo(id)) return;
    const bool isSilent = !pendingChange && !audio::isActive(musicChannel);
    dropPendingChange();
    if (isSilent) {
        *music = startMusic(id, fadeTime);
        return;
    }
    if (isHeard(id)) return;
    if (audio::isActive(musicChannel)) audio::fadeOut(musicChannel, fadeTime);
    pendingChange = timerMgr.setTimeout(changeDelay, [id, music = music] {
        pendingChange = nullptr;
        *music = startMusic(id, fadeTime);
    });
}

void SoundManager::fadeCommonBg(double volume) {
    if (!isMusicOn()) return;
    musicVolume = volume;
    audio::fade(musicChannel, fadeTime, volume);
}

void SoundManager::restoreCommonBg() { fadeCommonBg(1); }

void SoundManager::stopCommonBg(double ms) {
    if (isMusicOn()) audio::fadeOut(musicChannel, ms);
}

void SoundManager::followMusicSwitch() {
    if (!isMusicOn()) audio::fade(musicChannel, switchTime, 0);
    else if (audio::isPlaying(musicChannel)) audio::fade(musicChannel, switchTime, 1);
    else startCommonBg();
}

void SoundManager::stopAll() { soundLoader().stopAll(); }

}  // namespace app
