#pragma once

#include <functional>
#include <memory>

#include "platform/display/display.h"

namespace app {

class LeftTopHiddenTrigger;
class MyScene;
class ScreenHiddenDetect;

// The way out of a page. It hides above the screen, behind a small arrow, where no busy hand leaves by mistake.
class BackButton {
public:
    BackButton(MyScene& scene, platform::Group* page, std::function<void()> onBack);
    ~BackButton();
    void setVisible(bool value);  // with the arrow
    void moveAside(double way);   // to the right, with the arrow

private:
    MyScene& scene;
    platform::Ref<platform::Group> group;
    std::unique_ptr<LeftTopHiddenTrigger> backTrigger;
    platform::Ref<ScreenHiddenDetect> leftTopDetector;
};

}  // namespace app
