#pragma once

#include <optional>
#include <string>

#include "lib/graphics/paint.h"
#include "platform/display/shapes.h"
#include "platform/drawing/texture.h"

namespace app {

class Material;

// A soft shadow behind a flat thing: its outline is drawn once, and two faint, blurred copies of that lie a little up
// to the left and down to the right of the middle.
class Shadow : public platform::Group {
public:
    // What throws it: a picture that fills a rectangle, an object, or a texture that is the shadow as it stands.
    struct Source {
        lib::Paint paint;
        double scaleX = 1, scaleY = 1;  // of the picture
        platform::Ref<platform::DisplayObject> object;
        platform::Ref<platform::Texture> texture;
    };
    // pixelScale: pixels a unit of the drawn outline.
    Shadow(Source source, double width, double height, double pixelScale = 1);

    static platform::Ref<Shadow> createByImage(const std::string& file,
                                               platform::Folder folder = platform::Folder::resource);
    static platform::Ref<Shadow> createByImageRect(const std::string& file, double width, double height,
                                                   platform::Folder folder = platform::Folder::resource);
    static platform::Ref<Shadow> createByMaterial(const Material& material);
    static platform::Ref<Shadow> createByTexture(platform::Texture* texture);
    static platform::Ref<Shadow> createByTextureDirectly(platform::Texture* texture);
    static platform::Ref<Shadow> createByObject(platform::DisplayObject* object, double pixelScale = 1);

    struct Blur {
        double value = 0.4, grey = 0.1;
    };
    void expand(const Blur& blur);                // on the screen
    void changeEffect(const std::string& name);   // "outline", or anything else for the shadow
    void rePaint(std::optional<Source> source = {});  // as sharp as it is large on the screen now
    void startAutoUpdate();  // the copies stay where they are on the screen, however the shadow is turned and scaled
    void onSystemResume();
    void clearSelf() { removeSelf(); }

    platform::Rect* topLeft() const { return copies[0]; }
    platform::Rect* bottomRight() const { return copies[1]; }
    platform::Texture* texture() const { return picture; }

private:
    void render(const Source& source, double width, double height, double pixelScale);
    void keepOffsets();

    Source initFill;
    double initWidth, initHeight;
    platform::Ref<platform::Texture> picture;
    platform::Ref<platform::Canvas> canvas;  // the same, unless it was handed in
    platform::Ref<platform::Rect> copies[2];
};

}  // namespace app
