#pragma once

#include <optional>
#include <string>

#include "platform/display/shapes.h"

// Pictures on surfaces. A missing one is logged, and what it should have covered stays as it was.
namespace lib {

struct ImageFile {
    std::string filename;
    platform::Folder baseDir = platform::Folder::resource;
};

// Never empty: a missing picture leaves a rectangle, which only a debug build shows.
platform::Ref<platform::Rect> newPicture(const std::string& path, double width, double height,
                                         platform::Folder folder = platform::Folder::resource);

void fillWithImagePaint(platform::Shape* object, const std::string& file,
                        platform::Folder folder = platform::Folder::resource);
void fillWithTexture(platform::Shape* object, platform::Ref<platform::Texture> texture);
void fillWithSheetFrame(platform::Shape* object, platform::Ref<platform::Texture> sheet, platform::Frame frame);
void fillWithCompositePaint(platform::Shape* object, const ImageFile& first, const ImageFile& second);

// Paints an object like another one of any size. Both have an effect of their own.
void copyLook(const platform::Shape& from, platform::Shape& to);

// From one colour to the other.
struct Gradient {
    platform::Color from, to;
    double direction = 90;  // degrees: 0 to the right, 90 down
};
void fillWithGradient(platform::Shape* object, const Gradient& gradient);

// Any of these as a value: materials and themes keep them. What stands first here wins.
struct Paint {
    platform::Ref<platform::Texture> sheet;  // one frame of it
    platform::Frame frame;
    ImageFile first, second;  // one picture, or two laid over each other
    std::optional<Gradient> gradient;
    std::optional<platform::Color> color;
};
void fillWithPaintTable(platform::Shape* object, const Paint& paint);  // an empty paint leaves nothing to see

}  // namespace lib
