#pragma once

#include "lib/ui/ui.h"

namespace lib {
class TimerManager;
}

// Short forms over the button factory.
namespace lib::widget {

using Handler = ui::ButtonHandler;

platform::Ref<ui::ImageButton> newEasyButton(const std::string& defaultImage, const std::string& overImage,
                                             Handler onPress, Handler onRelease);
// The same from several images. What `more` says besides holds, too.
platform::Ref<ui::GroupButton> newEasyGroupButton(std::vector<ui::ImageEntry> defaultList,
                                                  std::vector<ui::ImageEntry> overList, Handler onPress,
                                                  Handler onRelease, ui::GroupButtonOptions more = {});

// Two buttons of which one shows; both play the tap sound when pressed.
platform::Ref<ui::SwitchButton> newSwitchButton(std::function<void()> tapSound, const std::string& firstImage,
                                                const std::string& secondImage, std::function<void()> onFirst,
                                                std::function<void()> onSecond, ui::SwitchOptions options = {});
// For what a child should not do by chance: the first tap shows another button, and only that one acts. It goes back by
// itself.
platform::Ref<ui::SwitchButton> newNeedToConfirmButton(std::function<void()> tapSound, TimerManager& timerMgr,
                                                       const std::string& firstImage, const std::string& secondImage,
                                                       std::function<void()> onConfirm);

}  // namespace lib::widget
