#include "lib/ui/widget.h"

namespace lib::widget {

using Phase = ui::ButtonEvent::Phase;

platform::Ref<ui::ImageButton> newEasyButton(const std::string& defaultImage, const std::string& overImage,
                                             Handler onPress, Handler onRelease) {
    auto onEvent = [onPress = std::move(onPress), onRelease = std::move(onRelease)](const ui::ButtonEvent& event) {
        if (event.phase == Phase::press && onPress) onPress(event);
        if (event.phase == Phase::release && onRelease) onRelease(event);
    };
    return ui::newButton({.defaultImage = defaultImage, .over = overImage, .overScale = 0.95, .onEvent = onEvent});
}

platform::Ref<ui::SwitchButton> newSwitchButton(std::function<void()> tapSound, const std::string& firstImage,
                                                const std::string& secondImage, std::function<void()> onFirst,
                                                std::function<void()> onSecond, ui::SwitchOptions options) {
    auto face = [&](const std::string& image, std::function<void()> onRelease) {
        return ui::ButtonOptions{
            .defaultImage = image, .overScale = 0.95, .onEvent = ui::tapThen(tapSound, std::move(onRelease))};
    };
    return ui::newSwitchButton({face(firstImage, std::move(onFirst)), face(secondImage, std::move(onSecond))}, options);
}

}  // namespace lib::widget
