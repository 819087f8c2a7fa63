#include "app/model/gallery_sound_manager.h"

#include "app/setting/sound_list.h"

namespace app {

void GallerySoundManager::init() { soundLoader().dynamicLoadSounds("gallery"); }
void GallerySoundManager::destroy() { soundLoader().removeDynamicSounds("gallery"); }
void GallerySoundManager::camera() { soundLoader().play("gallery_camera"); }
void GallerySoundManager::deleteSound() { soundLoader().play("gallery_delete"); }

}  // namespace app
