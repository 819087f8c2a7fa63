#pragma once

#include "app/model/sound_manager.h"

namespace app {

// For the gallery and the community screen.
class GallerySoundManager : public SoundManager {
public:
    void init() override;
    void destroy() override;
    lib::SoundHandleRef camera();
    lib::SoundHandleRef deleteSound();
};

}  // namespace app
