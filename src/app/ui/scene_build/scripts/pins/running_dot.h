#pragma once

#include <optional>

#include "platform/display/shapes.h"

namespace app::parts {

// What is seen of a pin during a run: a small ring in place of its picture.
class RunningDot {
public:
    void show(platform::Shape& picture, double outline = 3);
    void paint(platform::Color color, const std::optional<platform::Color>& outline);  // does nothing until it is shown
    void restore();  // the picture, as it was

private:
    struct Look {
        platform::Fill fill;
        double xScale, yScale;
    };
    platform::Shape* shape = nullptr;
    std::optional<Look> editingLook;  // during a run
};

}  // namespace app::parts
