#pragma once

#include <functional>
#include <optional>
#include <string>

#include "platform/basics/geometry.h"

namespace app {

// Where skeletons lie in the resource folder.
struct SkelConfig {
    std::string skelSourceDir = "assets/skel/shape/";
    std::string skelExtDir = "assets/skel/shape_ext/";
};
inline const SkelConfig skelConfig;

// What skeletons use of the rest of the program. Whoever has it puts it here at the start; what is missing is left out:
// no sound is known then, and images have the size that the skeleton gives them.
struct SkelServices {
    std::function<bool(const std::string& id)> findSound;  // whether the sound list knows it
    std::function<void(const std::string& id, int loops)> playSound;
    std::function<void(const std::string& id)> stopSound;  // on every channel
    std::function<std::optional<platform::Point>(const std::string& path)> imageSize;  // as the image list has it
};
inline SkelServices skelServices;

}  // namespace app
