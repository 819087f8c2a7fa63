/*
 * Makes the discs that a stroke consists of, either coloured or, in eraser mode, blended so that
 * they take away what lies below.
 */
#include "app/lib/graphics/spare/brush.h"

#include <stdexcept>

#include "lib/graphics/mod_color.h"
#include "lib/graphics/shader.h"
#include "lib/screen.h"

namespace app {

namespace {

constexpr double eraserGrows = 1.3;  // so that no rim of what it wipes is left

}  // namespace

// defaultSize is declared before size, so it is already set when a size of 0 or less falls back on
// it.
Brush::Brush(double size, platform::Color color)
    : color(color), defaultSize(lib::ppi(30)), size(size > 0 ? size : defaultSize) {}

platform::Ref<platform::Rect> Brush::createDisplayObject(platform::Group* parent, double x, double y) const {
    auto disc = lib::newCircle(parent, x, y, getSize() / 2, 1.5 / size);
    if (isEraserMode()) disc->fill().blend = platform::Blend::erase;
    else disc->setFillColor(color);
    return disc;
}

void Brush::setColor(const std::string& text) { color = lib::HC(text); }

// A size of 10 gives discs 20 wide, or 26 when erasing.
double Brush::getSize() const { return 2 * size * (isEraserMode() ? eraserGrows : 1); }

void Brush::setMode(const std::string& name) {
    // Checked before anything is assigned, so the old mode survives the exception.
    if (name != "draw" && name != "erase") throw std::invalid_argument("Invalid brush mode " + name);
    mode = name == "erase" ? Mode::erase : Mode::draw;
}

}  // namespace app
