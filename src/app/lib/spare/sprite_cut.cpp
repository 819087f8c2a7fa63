#include "app/lib/spare/sprite_cut.h"

#include "app/lib/image.h"
#include "lib/system/logger.h"

namespace app {

using platform::Point;

namespace {

Point listedSize(const std::string& path) {
    const auto size = image::getImageInfo(path);
    if (!size) throw std::runtime_error("cannot find [" + path + "] in image info data");
    return *size;
}

}  // namespace

SpriteCut::SpriteCut(const std::string& sheetPath, const std::string& imageName, platform::Frame frame) : Rect(0, 0) {
    const Point size = listedSize(imageName), sheet = listedSize(sheetPath);
    lib::Log().debug(sheetPath);
    if (size.x > sheet.x || size.y > sheet.y)
        lib::Log().debug("SPRITE_CUT Error! " + imageName + " is bigger than " + sheetPath);
    if (frame.width <= 0) frame.width = size.x;
    if (frame.height <= 0) frame.height = size.y;
    frame.sheetWidth = std::max(sheet.x, size.x);
    frame.sheetHeight = std::max(sheet.y, size.y);
    setSize(frame.width, frame.height);
    fill().setFrame(platform::Texture::load(sheetPath), frame);
}

platform::Ref<platform::Rect> SpriteCut::clone() const {
    auto copy = platform::make<Rect>(width(), height());
    copy->fill() = fill();
    return copy;
}

}  // namespace app
