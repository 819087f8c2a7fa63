#include "app/ui/scene_build/scripts/sticker_picture.h"

#include "lib/graphics/poly.h"

namespace app::parts {

using platform::Point;

StickerPicture::StickerPicture(GodotSprite& view, const std::string& file, bool isTraced)
    : shown(image::newImageRect(file)), view(view) {
    shown->name = "skinView";  // connectors don't join it
    view.view->parent()->insert(shown);
    view.view->removeSelf();
    view.view = shown;
    if (isTraced) touchShape.emplace(lib::Poly::createByImage(file, 8, nullptr).vertices());
}

bool StickerPicture::contains(double x, double y) const {
    const Point at = shown->contentToLocal({x, y});
    if (touchShape) return touchShape->contains(at);
    return std::abs(at.x) <= shown->width() / 2 && std::abs(at.y) <= shown->height() / 2;
}

platform::Fixture StickerPicture::boxAt(Point size) const {
    platform::Fixture box = view.physicProperties ? view.physicProperties->shapeInfo() : platform::Fixture();
    box.box = {0, 0, size.x / 2, size.y / 2, 0};
    return box;
}

}  // namespace app::parts
