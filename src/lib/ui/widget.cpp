#include "lib/ui/widget.h"

#include "lib/system/timer_manager.h"

namespace lib::widget {

using Phase = ui::ButtonEvent::Phase;

namespace {

constexpr double easyScale = 0.95;

Handler easyHandler(Handler onPress, Handler onRelease) {
    return [onPress = std::move(onPress), onRelease = std::move(onRelease)](const ui::ButtonEvent& event) {
        if (event.phase == Phase::press && onPress) onPress(event);
        if (event.phase == Phase::release && onRelease) onRelease(event);
    };
}

}  // namespace

platform::Ref<ui::ImageButton> newEasyButton(const std::string& defaultImage, const std::string& overImage,
                                             Handler onPress, Handler onRelease) {
    return ui::newButton({.defaultImage = defaultImage,
                          .over = overImage,
                          .overScale = easyScale,
                          .onEvent = easyHandler(std::move(onPress), std::move(onRelease))});
}

platform::Ref<ui::GroupButton> newEasyGroupButton(std::vector<ui::ImageEntry> defaultList,
                                                  std::vector<ui::ImageEntry> overList, Handler onPress,
                                                  Handler onRelease, ui::GroupButtonOptions more) {
    if (more.defaultList.empty()) more.defaultList = std::move(defaultList);
    if (more.overList.empty()) more.overList = std::move(overList);
    if (!more.overScale) more.overScale = easyScale;
    if (!more.onEvent) more.onEvent = easyHandler(std::move(onPress), std::move(onRelease));
    return ui::newGroupButton(more);
}

platform::Ref<ui::SwitchButton> newSwitchButton(std::function<void()> tapSound, const std::string& firstImage,
                                                const std::string& secondImage, std::function<void()> onFirst,
                                                std::function<void()> onSecond, ui::SwitchOptions options) {
    auto face = [&](const std::string& image, std::function<void()> onRelease) {
        return ui::ButtonOptions{
            .defaultImage = image, .overScale = easyScale, .onEvent = ui::tapThen(tapSound, std::move(onRelease))};
    };
    return ui::newSwitchButton({face(firstImage, std::move(onFirst)), face(secondImage, std::move(onSecond))}, options);
}

platform::Ref<ui::SwitchButton> newNeedToConfirmButton(std::function<void()> tapSound, TimerManager& timerMgr,
                                                       const std::string& firstImage, const std::string& secondImage,
                                                       std::function<void()> onConfirm) {
    constexpr double patience = 4500;
    auto button = std::make_shared<platform::Weak<ui::SwitchButton>>();
    auto goBackLater = [button, &timerMgr] {
        timerMgr.setTimeout(patience, [button = *button] {
            if (button) button->switchBack();
        });
    };
    auto made = newSwitchButton(std::move(tapSound), firstImage, secondImage, goBackLater, std::move(onConfirm),
                                {.swicthMode = true});
    *button = made;
    return made;
}

}  // namespace lib::widget
