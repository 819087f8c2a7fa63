#pragma once

#include <functional>
#include <string>

#include "platform/display/display.h"

namespace app {

// A row of dots, one a page; the dot of the page shown looks different.
class DotPager : public platform::Group {
public:
    std::string onImage = "assets/images/scene/select/dian1.png";
    std::string offImage = "assets/images/scene/select/dian2.png";
    std::function<void(int page)> onSelectPage;  // a dot was tapped

    void render(int page, int total);
    void clear() { removeChildren(); }
};

}  // namespace app
