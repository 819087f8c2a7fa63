/*
 * Turns a source into one texture and shows it through two rectangles set apart by a small offset.
 * The makers each fill a Source and end in the constructor, createByTexture() by way of
 * createByObject(). render() prefers a texture, then an object, then the paint, and draws the last
 * two into a canvas with a margin. expand() and changeEffect() work on the copies as they are,
 * while rePaint() replaces them, so a blur or effect chosen earlier has to be set again
 * afterwards.
 */
#include "app/lib/graphics/shadow.h"

#include "app/lib/graphics/material.h"
#include "app/lib/image.h"
#include "lib/graphics/display_ext.h"

namespace app {

using platform::Point;
using platform::Ref;
using platform::Texture;

namespace {

constexpr double margin = 8;  // for the blur to spread into
constexpr double offset = 2;
constexpr double outlineWidth = 8;

void blurWith(platform::Rect& copy, const Shadow::Blur& blur, double scale) {
    platform::Effect* effect = copy.fill().effect();
    if (!effect) return;
    // The value is meant for the screen, so the shadow's own scale is divided out: 0.4 at scale 2
    // becomes 0.2.
    effect->set("widthOffset", blur.value / scale);
    effect->set("heightOffset", blur.value / scale);
    effect->set("grey", blur.grey);
}

}  // namespace

Shadow::Shadow(Source source, double width, double height, double pixelScale)
    : initFill(std::move(source)), initWidth(width), initHeight(height) {
    render(initFill, width, height, pixelScale);
}

void Shadow::render(const Source& source, double width, double height, double pixelScale) {
    picture = source.texture;
    // Stays null when the source brings its own texture, so onSystemResume() redraws nothing then.
    canvas = nullptr;
    if (!picture) {
        Ref<platform::DisplayObject> object = source.object;
        if (!object) {
            auto surface = platform::make<platform::Rect>(width, height);
            lib::fillWithPaintTable(surface, source.paint);
            surface->fill().scaleX = source.scaleX;
            surface->fill().scaleY = source.scaleY;
            object = surface;
        }
        const platform::Bounds box = object->boundsInParent();
        // An outline 84 units wide makes a canvas 100 units across, which is 50 pixels at a
        // pixelScale of 0.5.
        const double across = box.width() + 2 * margin, down = box.height() + 2 * margin;
        auto pixels = [pixelScale](double units) {
            return std::max(static_cast<int>(std::lround(units * pixelScale)), 1);
        };
        canvas = platform::Canvas::create(across, down, pixels(across), pixels(down));
        if (canvas) {
            // Brings the middle of the outline to 0, 0, so that the margin is the same on all
            // sides. It is the source's object itself that moves, not a copy.
            object->setPosition(object->position() - box.centre());
            canvas->draw(object);
            canvas->refresh();
        }
        picture = canvas;
    }
    const double sides[]{-offset, offset};
    for (int i : {0, 1}) {
        copies[i] = add<platform::Rect>(picture ? picture->width() : 0, picture ? picture->height() : 0);
        copies[i]->fill().setTexture(picture);
        copies[i]->setPosition(sides[i], sides[i]);
        copies[i]->fill().setEffect("fast_blur");
        // Blur's own defaults, taken at scale 1, hold until expand() is called.
        blurWith(*copies[i], {}, 1);
    }
}

// ---- Makers ----

Ref<Shadow> Shadow::createByImage(const std::string& file, platform::Folder folder) {
    // A picture whose size can't be found counts as 0 by 0 units.
    const Point size = image::getImageInfo(file).value_or(Point{});
    return createByImageRect(file, size.x, size.y, folder);
}

Ref<Shadow> Shadow::createByImageRect(const std::string& file, double width, double height, platform::Folder folder) {
    Source source;
    source.paint.first = {file, folder};
    return platform::make<Shadow>(source, width, height);
}

Ref<Shadow> Shadow::createByMaterial(const Material& material) {
    Source source;
    // Reads the path from the texture, so the material's removeSelf() must not have run yet.
    source.paint.first.filename = material.texture->path();
    // The size of one picture as a share of the rectangle: 100 units on a width of 400 give 0.25.
    source.scaleX = material.unit.x / material.width;
    source.scaleY = material.unit.y / material.height;
    return platform::make<Shadow>(source, material.width, material.height);
}

// Goes through a rectangle and so through a canvas, which puts the margin around the texture for
// the blur.
Ref<Shadow> Shadow::createByTexture(Texture* texture) {
    auto object = platform::make<platform::Rect>(texture->width(), texture->height());
    object->fill().setTexture(texture);
    return createByObject(object);
}

// Without a canvas there is no added margin: the blur has just the room that the texture itself
// leaves at its edges.
Ref<Shadow> Shadow::createByTextureDirectly(Texture* texture) {
    Source source;
    source.texture = texture;
    return platform::make<Shadow>(source, texture->width(), texture->height());
}

Ref<Shadow> Shadow::createByObject(platform::DisplayObject* object, double pixelScale) {
    Source source;
    source.object = object;
    return platform::make<Shadow>(source, object->width(), object->height(), pixelScale);
}

// ---- Looks ----

void Shadow::expand(const Blur& blur) {
    // The horizontal scale stands for both directions, and a scale of 0 counts as 1 to avoid
    // dividing by it.
    const double scale = lib::absGetWorldScale(this).x;
    for (const auto& copy : copies) blurWith(*copy, blur, scale > 0 ? scale : 1);
}

void Shadow::changeEffect(const std::string& name) {
    const lib::Scale scale = lib::absGetWorldScale(this);
    const double widths[]{outlineWidth / scale.x, outlineWidth / scale.y};
    for (int i : {0, 1}) {
        platform::Effect* effect = copies[i]->fill().setEffect(name == "outline" ? "outline" : "fast_blur");
        if (!effect || name != "outline") continue;
        effect->set("x", widths[i]);
        effect->set("y", widths[i]);
    }
}

void Shadow::rePaint(std::optional<Source> source) {
    if (!parent()) return;
    const lib::Scale scale = lib::absGetWorldScale(this);
    // Leaves before the old copies are taken away, since a scale of 0 would give an empty surface
    // and a division by zero below.
    if (!(scale.x > 0 && scale.y > 0)) return;
    for (const auto& copy : copies) copy->removeSelf();
    // Drawn at screen size and then shrunk back: a painted surface 100 wide at scale 2 is rendered
    // 200 wide, and its copies are shown at 0.5.
    render(source.value_or(initFill), initWidth * scale.x, initHeight * scale.y, 1);
    for (const auto& copy : copies) copy->setScale(1 / scale.x, 1 / scale.y);
}

void Shadow::startAutoUpdate() {
    // Each frame places the copies anew, so later turns and scalings of any parent are followed
    // too.
    platform::programEvents().listen<platform::FrameEvent>(this, [this] { keepOffsets(); });
}

void Shadow::keepOffsets() {
    if (!parent()) return;
    // The offset is added in content coordinates and then taken back into the group. With the
    // shadow turned by 180 degrees, copies[0] lies at 2, 2 inside the group but still up to the
    // left on the screen.
    const Point middle = localToContent({});
    copies[0]->setPosition(contentToLocal(middle - Point{offset, offset}));
    copies[1]->setPosition(contentToLocal(middle + Point{offset, offset}));
}

void Shadow::onSystemResume() {
    if (canvas) canvas->redraw();
}

}  // namespace app
