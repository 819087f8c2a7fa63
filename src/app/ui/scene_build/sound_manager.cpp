#include "app/ui/scene_build/sound_manager.h"

#include "app/lib/audio_player.h"
#include "app/setting/sound_list.h"
#include "lib/collections/helper.h"

namespace app {

namespace {

constexpr const char* groups[]{"build", "draw", "cut"};

}  // namespace

BuildSoundManager::BuildSoundManager() = default;
BuildSoundManager::~BuildSoundManager() = default;

void BuildSoundManager::init() {
    for (const char* group : groups) soundLoader().dynamicLoadSounds(group);
    cutAudio = std::make_unique<AudioPlayer>("cut_moving");
}

void BuildSoundManager::destroy() {
    cutAudio.reset();
    for (const char* group : groups) soundLoader().removeDynamicSounds(group);
}

using Sound = BuildSoundManager::Sound;
Sound BuildSoundManager::blockPick() { return soundLoader().play("build_hit_block"); }
Sound BuildSoundManager::blockPlace() { return soundLoader().play("build_place_block"); }
Sound BuildSoundManager::blockVanish() { return soundLoader().play("build_block_vanish2"); }
Sound BuildSoundManager::blockDelete() { return soundLoader().play("build_delete"); }
Sound BuildSoundManager::blockPlaceOk() { return soundLoader().play("build_place_block_ok"); }
Sound BuildSoundManager::blockPlaceAllOk() { return soundLoader().play("build_place_block_all_ok"); }
void BuildSoundManager::cutComplete() { soundLoader().play("cut_ok"); }

void BuildSoundManager::cut(double speed) {
    if (!cutAudio) return;
    cutAudio->play();
    cutAudio->setSpeed(lib::clamp(speed / 80, 0, 0.8));
}

void BuildSoundManager::stopCut() {
    if (cutAudio) cutAudio->stop();
}

}  // namespace app
