#pragma once

#include "platform/display/shapes.h"

namespace app {

// The page number below a grid: "3/7".
class NumberPager : public platform::Group {
public:
    explicit NumberPager(double fontSize = 32, std::string between = "/");
    void render(int page, int total);
    void setColor(platform::Color color) { text->setFillColor(color); }

private:
    std::string between;
    platform::Ref<platform::Text> text;
};

}  // namespace app
