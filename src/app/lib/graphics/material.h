#pragma once

#include <string>

#include "platform/display/shapes.h"

namespace app {

// A rectangle under a picture that repeats.
class Material {
public:
    enum class ScaleType {
        natural,   // the picture in its own size
        zoomEven,  // one picture covers the rectangle
        clamp,     // the same, but it is never made smaller
    };
    // A picture that the game does not have gives way to the usual texture.
    Material(const std::string& path, double width, double height, ScaleType scaleType = ScaleType::natural,
             platform::Point offset = {});
    ~Material() { removeSelf(); }
    Material(const Material&) = delete;
    Material& operator=(const Material&) = delete;
    void removeSelf();

    platform::Ref<platform::Rect> view;
    platform::Ref<platform::Texture> texture;
    platform::Point unit;    // size of the picture
    double width, height;
    platform::Point offset;  // of the picture, in units
    double zoomValue = 1;    // how much larger than its own size it is shown

    // As a fill for a rectangle of any size: the picture has to be a listed one.
    static platform::Ref<platform::Rect> createRepeatedTextureSprite(const std::string& path, double width,
                                                                     double height);
    static platform::Ref<platform::Rect> createSpriteByMat(const Material& material);
};

}  // namespace app
