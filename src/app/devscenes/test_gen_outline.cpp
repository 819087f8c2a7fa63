/*
 * Checks whether the outline traced from each catalogue picture covers enough of it, and writes a
 * better one from a helper picture where it does not. init walks the catalogue and calls check,
 * which traces, measures and then either removes a needless outline file or shows the picture and
 * writes the file. Failures gather in isWritten, which stays false after the first one.
 */
#include "app/devscenes/test_gen_outline.h"

#include "app/lib/image.h"
#include "app/ui/scene_build/records/elements_list.h"
#include "lib/graphics/outline_trace.h"
#include "lib/math/mathlib.h"
#include "lib/polygon/polygon.h"
#include "lib/screen.h"
#include "platform/files/files.h"

namespace app {

using platform::Folder;
using platform::Point;

namespace {

constexpr double coarseness = 8, enough = 0.4;

std::string beside(const std::string& texture, const char* ending) {
    return texture.substr(0, texture.rfind('.')) + ending;
}

}  // namespace

void TestGenOutline::init() {
    addBackground();
    nextX = lib::screen::L;
    for (const char* key : {"staticBeams", "beams", "connectors", "forces", "skins", "polygons"})
        for (const CatalogueRow& row : catalogue().list(key))
            if ((row.script == "deco" || row.script == "object") && row.params.has("texture")) check(row.params.texture());
}

void TestGenOutline::check(const std::string& texture) {
    log(texture);
    const Points outline = genOutline(coarseness, texture);
    const std::string file = beside(texture, "_outline.json"), helper = beside(texture, "_helper.png");
    // genOutline has already thrown if the picture has no image info, so there is a value here.
    const Point size = *image::getImageInfo(texture);
    const double covered = coverage(outline, size);
    if (covered >= enough) {
        // A good outline needs no file, so one left from an earlier run is removed.
        if (platform::files::exists(file, Folder::documents)) isWritten &= platform::files::remove(file, Folder::documents);
        return;
    }
    log(covered);
    show(texture, outline);
    if (!platform::files::exists(helper, Folder::resource)) return;
    // The helper is traced at the picture's size, not its own, so the points fit the picture.
    isWritten &= writeTable(file, lib::math::pointsToTable(genOutline(coarseness, helper, size)));
}

TestGenOutline::Points TestGenOutline::genOutline(double coarseness, const std::string& path,
                                                  std::optional<Point> size) {
    if (!size) size = image::getImageInfo(path);
    if (!size) throw std::runtime_error(path);
    return lib::traceOutline(platform::Texture::load(path), *size, coarseness);
}

// A box of 60 by 50 in a picture of 100 by 100 gives at least 0.3; if no more, that is below
// `enough`. An empty outline counts as 0.
double TestGenOutline::coverage(const Points& outline, Point size) {
    if (outline.empty()) return 0;
    const lib::Polygon polygon(outline);
    const platform::Bounds box = lib::math::boundingBox(outline);
    return std::max(box.width() * box.height(), polygon.isLegal() ? polygon.area() : 0) / (size.x * size.y);
}

void TestGenOutline::show(const std::string& texture, const Points& outline) {
    constexpr double gap = 8;
    auto image = image::newImageRect(texture);
    layer->insert(image);
    image->setPosition(nextX + image->width() / 2, lib::screen::CY);
    nextX += image->width() + gap;
    debugDraw(image, outline);
}

void TestGenOutline::debugDraw(platform::DisplayObject* image, const Points& points, platform::Color color) {
    constexpr double radius = 5, each = 100;
    // Outline points count from the upper left corner, localToContent from the middle: in a
    // picture of 100 by 60, (0, 0) becomes (-50, -30).
    const Point corner{image->width() / 2, image->height() / 2};
    for (std::size_t i = 0; i < points.size(); ++i)
        timerMgr.setTimeout(50 + each * i, [=, this, at = image->localToContent(points[i] - corner)] {
            auto dot = layer->add<platform::Circle>(radius);
            dot->setPosition(at);
            dot->setFillColor(color);
        });
}

}  // namespace app
