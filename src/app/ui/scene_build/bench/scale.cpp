#include "app/ui/scene_build/bench/scale.h"

#include <cstdio>

namespace app {

Scale::Scale(double width, double height, double lineWidth)
    : fullLength(width - 2 * lineWidth), rightEnd(width / 2 - lineWidth) {
    left = add<platform::Rect>((lineWidth - width) / 2, 0, lineWidth, height);
    right = add<platform::Rect>((width - lineWidth) / 2, 0, lineWidth, height);
    bar = add<platform::Rect>(fullLength, lineWidth);
    textObj = add<platform::Text>("1", platform::TextOptions{.size = 30});
    textObj->setPosition(0, -height / 2 - 15);
}

void Scale::setColor(platform::Color color) {
    for (const auto& part : {left, right, bar}) part->setFillColor(color);
}

void Scale::setTextColor(platform::Color color) { textObj->setFillColor(color); }
void Scale::setTextContent(const std::string& content) { textObj->setText(content); }

// The right end stays where it is.
void Scale::updateScale(double zoom) {
    char number[32];
    std::snprintf(number, sizeof number, "%.2f", zoom);
    setTextContent(std::abs(zoom - 1) < 0.01 ? "1" : number);
    double length = fullLength * zoom;
    bar->setWidth(length);
    bar->setX(rightEnd - length / 2);
    left->setX(rightEnd - length - left->width() / 2);
    textObj->setX(std::min(bar->x(), rightEnd - textObj->width() / 2));
}

}  // namespace app
