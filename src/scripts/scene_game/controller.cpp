#include "scripts/scene_game/controller.h"

#include "lib/assets.h"
#include "lib/screen.h"
#include "lib/ui/component/button.h"

namespace scripts {

namespace screen = lib::screen;

Controller::Controller(lib::TransitionManager& transMgr, lib::ui::PushButton::Handler touch) : transMgr(transMgr) {
    auto make = [&](const std::string& name) {
        const std::string path = lib::image("/scene/game/" + name);
        return lib::ui::newPushButton(path + ".png", path + "-press.png", {touch, touch, touch, touch}, this);
    };
    controlRight = make("right");
    controlLeft = make("left");
    const double width = controlLeft->contentWidth();
    shownY = screen::CY + 2 * controlLeft->contentHeight();
    controlLeft->setPosition(screen::L + 1.5 * width, shownY);
    controlRight->setPosition(screen::R - 1.5 * width, shownY);
}

void Controller::cancelAll() {
    for (const auto& button : {controlLeft, controlRight})
        if (auto* component = lib::Component::get<lib::Button>(button)) component->cancel();
}

void Controller::slide(double y) {
    for (const auto& button : {controlLeft, controlRight})
        transMgr.add(button, {{platform::Field::y, y}}, {.time = 300});
}

void Controller::hide() {
    if (!std::exchange(isHidden, true)) slide(screen::B + controlLeft->contentHeight());
}

void Controller::show() {
    if (std::exchange(isHidden, false)) slide(shownY);
}

}  // namespace scripts
