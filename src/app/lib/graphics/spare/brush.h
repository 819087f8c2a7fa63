#pragma once

#include "platform/display/shapes.h"

namespace app {

// The simple brush of `Canvas`: one soft disc for each point.
class Brush {
public:
    enum class Mode { draw, erase };
    explicit Brush(double size = 0, platform::Color color = {0, 0, 0, 0.7f});  // size: the disc's radius; 0 = default

    platform::Ref<platform::Rect> createDisplayObject(platform::Group* parent, double x, double y) const;
    void setColor(const std::string& text);
    void setSize(double radius) { size = radius; }
    void setSizeScale(double factor) { size = defaultSize * factor; }
    double getSize() const;  // how wide its discs are
    void setMode(const std::string& name);  // "draw" or "erase"; anything else is an error: this throws
    bool isEraserMode() const { return mode == Mode::erase; }

    platform::Color color;
    double defaultSize, size;
    Mode mode = Mode::draw;
};

}  // namespace app
