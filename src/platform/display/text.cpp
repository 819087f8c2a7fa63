#include "platform/drawing/text_picture.h"
#include "platform/drawing/painter.h"
#include "platform/display/shapes.h"

namespace platform {

struct Text::Look {
    TextPicture picture;
    Color color;
    double density = 0;  // asked for last
};

Text::Text(std::string text, TextOptions given) : content(std::move(text)), options(std::move(given)) {}

Text::~Text() = default;

void Text::setText(std::string text) {
    if (text == content) return;
    content = std::move(text);
    look = nullptr;
    boundsChanged();
}

void Text::setFontSize(double size) {
    if (size == options.size) return;
    options.size = size;
    look = nullptr;
    boundsChanged();
}

Bounds Text::measure() const {
    TextSize size = measureText(content, options);
    double left = -size.width * anchorX(), top = -size.height * anchorY();
    return {left, top, left + size.width, top + size.height, false};
}

Point Text::caret(std::size_t byte) const { return caretPosition(content, options, byte); }

void Text::paint(Painter& painter) {
    if (content.empty()) return;
    double density = painter.pixelsPerUnit();
    if (density <= 0) return;
    // While its size changes, the picture at hand is stretched; it is drawn anew once the size stands still.
    double stretch = look ? density / look->picture.density : 0;
    bool isSharp = std::abs(stretch - 1) < 0.002;
    bool standsStill = look && density == look->density;
    bool isUsable = isSharp || (!standsStill && stretch > 0.6 && stretch < 1.6);
    bool isRightColor = look && (!look->picture.isColored || look->color == paintFill.color);
    if (!look || !isUsable || !isRightColor) {
        if (!look) look = std::make_unique<Look>();
        look->picture = drawText(content, options, density, paintFill.color);
        look->color = paintFill.color;
    }
    look->density = density;
    const TextPicture& picture = look->picture;
    if (!picture.texture) return;

    const Bounds& own = localBounds();
    Bounds box{own.xMin + picture.box.xMin, own.yMin + picture.box.yMin, own.xMin + picture.box.xMax,
               own.yMin + picture.box.yMax, false};
    if (paintFill.effect()) {
        paintFill.changeTexture(picture.texture);
        return painter.box(box, paintFill);
    }
    Color tint = picture.isColored ? Color{1, 1, 1, paintFill.color.a} : paintFill.color;
    painter.sharpPicture(box, picture.texture, tint, paintFill.blend);
}

}  // namespace platform
