#include "app/ui/scene_build/scripts/pictures/sticker_picture.h"

#include "app/ui/scene_build/scripts/level_objects.h"
#include "lib/graphics/poly.h"

namespace app::parts {

using platform::Point;

SkinPicture::SkinPicture(GodotSprite& view, platform::Ref<platform::DisplayObject> picture)
    : shown(std::move(picture)), view(view) {
    view.view->parent()->insert(shown);
    view.view->removeSelf();
    view.view = shown;
}

platform::Fixture SkinPicture::boxAt(Point size) const {
    platform::Fixture box = view.physicProperties ? view.physicProperties->shapeInfo() : platform::Fixture();
    box.box = {0, 0, size.x / 2, size.y / 2, 0};
    return box;
}

StickerPicture::StickerPicture(GodotSprite& view, const std::string& file, bool isTraced)
    : SkinPicture(view, image::newImageRect(file)) {
    if (isTraced) touchShape.emplace(lib::Poly::genOutlineByImage(file, 8).points);
}

bool StickerPicture::contains(double x, double y) const {
    if (touchShape) return touchShape->contains(shown->contentToLocal({x, y}));
    return targetContains(*shown, x, y);
}

}  // namespace app::parts
