#pragma once

#include <string>

// Paths within the resource folder: image("/scene/home/play.png").
namespace lib {

inline std::string image(const std::string& path) { return "assets/images" + path; }
inline std::string sound(const std::string& path) { return "assets/audios" + path; }
inline std::string skel_assets(const std::string& path) { return "assets/skel" + path; }

}  // namespace lib
