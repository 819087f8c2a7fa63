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

void BuildSoundManager::blockPick() { soundLoader().play("build_hit_block"); }
void BuildSoundManager::blockPlace() { soundLoader().play("build_place_block"); }
void BuildSoundManager::blockVanish() { soundLoader().play("build_block_vanish2"); }
void BuildSoundManager::blockPlaceOk() { soundLoader().play("build_place_block_ok"); }
void BuildSoundManager::blockPlaceAllOk() { soundLoader().play("build_place_block_all_ok"); }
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
