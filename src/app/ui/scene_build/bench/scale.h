#pragma once

#include <string>

#include "platform/display/shapes.h"

namespace app {

// The ruler that shows the zoom: a bar as long as its length on the machine, with the number above.
class Scale : public platform::Group {
public:
    Scale(double width, double height, double lineWidth = 6);

    void setColor(platform::Color color);
    void setTextColor(platform::Color color);
    void setTextContent(const std::string& text);
    void updateScale(double zoom);

private:
    double fullLength, rightEnd;  // of the bar
    platform::Ref<platform::Rect> left, right, bar;
    platform::Ref<platform::Text> textObj;
};

}  // namespace app
