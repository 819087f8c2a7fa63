#include "app/ui/scene_gallery/spare/gallery_background.h"

#include "app/lib/image.h"
#include "lib/assets.h"
#include "lib/screen.h"
#include "lib/ui/component/endless_moving.h"

namespace app {

namespace screen = lib::screen;

GalleryBackground::GalleryBackground(platform::Group* parent) : clouds(parent->add<platform::Group>()) {
    constexpr int sheets = 3;  // the widest screen stays covered while one of them changes sides
    for (int i = 0; i < sheets; ++i) {
        auto sheet = image::newImageRect(lib::image("/scene/gallery/clouds.png"));
        sheet->setPosition(screen::L + (i + 0.5) * sheet->width(), screen::T + sheet->height() / 2);
        clouds->insert(sheet);
    }
}

GalleryBackground::~GalleryBackground() { clouds->removeSelf(); }

void GalleryBackground::start() {
    constexpr double speed = 0.5;
    lib::Component::add<lib::EndlessMoving>(clouds, {.speed = speed});
}

}  // namespace app
