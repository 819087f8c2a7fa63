#pragma once

#include "lib/ui/ui.h"

// Short forms over the button factory.
namespace lib::widget {

using Handler = ui::ButtonHandler;

platform::Ref<ui::ImageButton> newEasyButton(const std::string& defaultImage, const std::string& overImage,
                                             Handler onPress, Handler onRelease);

// Two buttons of which one shows; both play the tap sound when pressed.
platform::Ref<ui::SwitchButton> newSwitchButton(std::function<void()> tapSound, const std::string& firstImage,
                                                const std::string& secondImage, std::function<void()> onFirst,
                                                std::function<void()> onSecond, ui::SwitchOptions options = {});

}  // namespace lib::widget
