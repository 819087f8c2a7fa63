#pragma once

#include <functional>
#include <string>

#include "lib/ui/ui.h"

namespace app {

class MyScene;

// A button around the bench: it taps when it is pressed and acts when it is released. `picture` is a path below the
// images. `onPress` may read what the button opens while the finger is still on it.
lib::ui::ButtonOptions benchButton(MyScene& scene, const std::string& picture, std::function<void()> onRelease,
                                   std::function<void()> onPress = nullptr);
platform::Ref<lib::ui::ImageButton> newBenchButton(MyScene& scene, platform::Group* parent, const std::string& name,
                                                   const std::string& picture, std::function<void()> onRelease,
                                                   std::function<void()> onPress = nullptr);

}  // namespace app
