/*
 * Loads the gallery's group of sounds in init, drops it in destroy, and plays two sounds by key
 * for the time in between.
 */
#include "app/model/gallery_sound_manager.h"

#include "app/setting/sound_list.h"

namespace app {

void GallerySoundManager::init() { soundLoader().dynamicLoadSounds("gallery"); }
void GallerySoundManager::destroy() { soundLoader().removeDynamicSounds("gallery"); }
lib::SoundHandleRef GallerySoundManager::camera() { return soundLoader().play("gallery_camera"); }
lib::SoundHandleRef GallerySoundManager::deleteSound() { return soundLoader().play("gallery_delete"); }

}  // namespace app
