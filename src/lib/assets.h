#pragma once

#include <string>

// Paths within the resource folder: image("/scene/home/play.png").
namespace lib {

inline std::string image(const std::string& path) { return "assets/images" + path; }
inline std::string sound(const std::string& path) { return "assets/audios" + path; }

}  // namespace lib
