#include "app/ui/helper/bench_button.h"

#include "app/lib/scene_helper.h"
#include "lib/assets.h"

namespace app {

lib::ui::ButtonOptions benchButton(MyScene& scene, const std::string& picture, std::function<void()> onRelease,
                                   std::function<void()> onPress) {
    constexpr lib::Size touchRange{148, 148};
    auto press = [tapSound = scene.tapSound(), onPress = std::move(onPress)] {
        tapSound();
        if (onPress) onPress();
    };
    return {.defaultImage = lib::image(picture),
            .overScale = 0.95,
            .onEvent = lib::ui::tapThen(std::move(press), std::move(onRelease)),
            .virtualTouchRange = touchRange};
}

platform::Ref<lib::ui::ImageButton> newBenchButton(MyScene& scene, platform::Group* parent, const std::string& name,
                                                   const std::string& picture, std::function<void()> onRelease,
                                                   std::function<void()> onPress) {
    auto button = lib::ui::newButton(benchButton(scene, picture, std::move(onRelease), std::move(onPress)), parent);
    button->name = name;
    return button;
}

}  // namespace app
