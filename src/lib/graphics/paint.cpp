#include "lib/graphics/paint.h"

#include "lib/system/action_trail.h"
#include "lib/system/logger.h"

namespace lib {
using platform::Ref;
using platform::Texture;

namespace {

// An error report tells it, too.
void noteMissing(const std::string& file) { errorMsg() = "Error: [BinaryArchiveModule] Texture load failed: " + file; }

Ref<Texture> load(const ImageFile& file) {
    Ref<Texture> texture = Texture::load(file.filename, file.baseDir);
    if (!texture) noteMissing(file.filename);
    return texture;
}

}  // namespace

Ref<platform::Rect> newPicture(const std::string& path, double width, double height, platform::Folder folder) {
    if (Ref<platform::Rect> picture = platform::newImageRect(path, width, height, folder)) return picture;
    noteMissing(path);
    Ref<platform::Rect> empty = platform::make<platform::Rect>(width, height);
    empty->setFillColor({1, 0, 1, Log().getDebugMode() ? 0.5f : 0});
    return empty;
}

void fillWithImagePaint(platform::Shape* object, const std::string& file, platform::Folder folder) {
    if (Ref<Texture> texture = load({file, folder})) fillWithTexture(object, texture);
}

void fillWithTexture(platform::Shape* object, Ref<Texture> texture) { object->fill().setTexture(std::move(texture)); }

void fillWithSheetFrame(platform::Shape* object, Ref<Texture> sheet, platform::Frame frame) {
    object->fill().setFrame(std::move(sheet), frame);
}

void fillWithCompositePaint(platform::Shape* object, const ImageFile& first, const ImageFile& second) {
    Ref<Texture> lower = load(first), upper = load(second);
    if (lower && upper) object->fill().setTextures(lower, upper);
}

// Drawn small: between its points the colours run on evenly.
void fillWithGradient(platform::Shape* object, const Gradient& gradient) {
    constexpr int size = 64;
    const platform::Point along = platform::unitVector(gradient.direction);
    const double reach = (std::abs(along.x) + std::abs(along.y)) / 2;  // from the middle to the farthest corner
    const platform::Color &a = gradient.from, &b = gradient.to;
    std::vector<std::uint8_t> pixels;
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const double across = x / (size - 1.0) - 0.5, down = y / (size - 1.0) - 0.5;
            const double t = (across * along.x + down * along.y) / reach / 2 + 0.5;
            for (auto part : {&platform::Color::r, &platform::Color::g, &platform::Color::b, &platform::Color::a})
                pixels.push_back(static_cast<std::uint8_t>(std::lround((a.*part + t * (b.*part - a.*part)) * 255)));
        }
    fillWithTexture(object, Texture::fromPixels(size, size, pixels.data()));
}

void copyLook(const platform::Shape& from, platform::Shape& to) {
    to.fill() = from.fill();
    const platform::Effect* effect = from.fill().effect();
    if (!effect) return;
    platform::Effect* own = to.fill().setEffect(effect->definition().name);
    *own = *effect;
    own->set("wh", {to.width(), to.height()});
}

void fillWithPaintTable(platform::Shape* object, const Paint& paint) {
    if (paint.sheet) return fillWithSheetFrame(object, paint.sheet, paint.frame);
    if (!paint.second.filename.empty()) return fillWithCompositePaint(object, paint.first, paint.second);
    if (!paint.first.filename.empty()) return fillWithImagePaint(object, paint.first.filename, paint.first.baseDir);
    if (paint.gradient) return fillWithGradient(object, *paint.gradient);
    object->fill().setColor(paint.color.value_or(platform::Color{0, 0, 0, 0}));
}

}  // namespace lib
