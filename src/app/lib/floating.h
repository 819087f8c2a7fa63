#pragma once

#include <string>
#include <vector>

#include "platform/display/display.h"

namespace app {

// Ribbons that fall over the screen when a mission is complete. The images are "PREFIX1.png" to "PREFIX6.png".
class Floating : public platform::Group {
public:
    Floating(std::string imagePrefix, int maxNumber);

    void start();
    void setPause(bool value) { pause = value; }
    void clear() { removeSelf(); }

private:
    struct Ribbon {
        platform::Ref<platform::DisplayObject> image;
        double sideSpeed = 0;
        double rotateValue = 0;  // degrees a frame
    };
    void enterFrame();
    void addRibbon();

    std::string imagePrefix;
    int maxNumber;
    int made = 0;
    int frame = 0;
    bool pause = false;
    std::vector<Ribbon> ribbons;
};

}  // namespace app
