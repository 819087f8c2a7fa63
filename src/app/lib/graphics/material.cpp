/*
 * Measures a picture, loads it as a repeating texture and lays it on a rectangle, with the scale
 * and offset turned into fractions that the fill understands.
 */
#include "app/lib/graphics/material.h"

#include "app/lib/graphics/drawing_settings.h"
#include "app/lib/image.h"

namespace app {

using platform::Point;
using platform::Rect;
using platform::Ref;

Material::Material(const std::string& path, double width, double height, ScaleType scaleType, Point offset)
    : width(width), height(height), offset(offset) {
    std::string shown = path;
    std::optional<Point> size = image::getImageInfo(shown);
    // Changes `shown` as well, so that the texture loaded below is the one that was measured.
    if (!size) size = image::getImageInfo(shown = drawing::getDefaultTexturePath());
    texture = image::loadRepeatTexture(shown);
    unit = size.value_or(Point{width, height});
    // The larger ratio covers both sides: a picture of 100 by 50 on a rectangle of 200 by 200
    // gives max(2, 4) = 4.
    if (scaleType != ScaleType::natural) zoomValue = std::max(width / unit.x, height / unit.y);
    if (scaleType == ScaleType::clamp) zoomValue = std::max(zoomValue, 1.0);
    // Comes last because it reads the texture, unit and zoomValue set above.
    view = createSpriteByMat(*this);
}

void Material::removeSelf() {
    if (view) view->removeSelf();
    view = nullptr;
    texture = nullptr;
}

Ref<Rect> Material::createSpriteByMat(const Material& material) {
    auto sprite = platform::make<Rect>(material.width, material.height);
    platform::Fill& fill = sprite->fill();
    fill.setTexture(material.texture);
    const Point shown = material.unit * material.zoomValue;
    fill.scaleX = shown.x / material.width;
    fill.scaleY = shown.y / material.height;
    fill.x = material.offset.x / shown.x;
    fill.y = material.offset.y / shown.y;
    return sprite;
}

Ref<Rect> Material::createRepeatedTextureSprite(const std::string& path, double width, double height) {
    return createSpriteByMat(Material(path, width, height));
}

}  // namespace app
