/*
 * Holds constants fixed at compile time, next to two functions that turn the name of a texture
 * into the path of its picture.
 */
#pragma once

#include <string>

// What drawings start with.
namespace app::drawing {

inline constexpr char paperColorBeforePaint[] = "#eeeeee";
inline constexpr char selectedStrokeColor[] = "#84848484";
inline constexpr double selectedStrokeWidth = 5;

struct Range {
    double min = 0, max = 0;
};
inline constexpr double wheelSliderScale = 1;
inline constexpr Range wheelScaleRange{0.75, 0.95}, pasterScaleRange{0.5, 0.6};
inline constexpr double defaultWheelRadius = 380, defaultComponentWheelHeight = 300;

// How many of each kind a drawing may have.
struct ComponentLimits {
    Range all{0, 1}, wheel{2, 6}, attachment{0, 30}, skel{0, 8}, particle{0, 4};
    const char* material = "1";
};
inline constexpr ComponentLimits component;

inline std::string getTexturePath(const std::string& name) { return "assets/images/textures/" + name + ".jpg"; }
// The material "1" gives "assets/images/textures/1.jpg", the path that Material falls back on when
// it gets no size for its own picture.
inline std::string getDefaultTexturePath() { return getTexturePath(component.material); }

}  // namespace app::drawing
