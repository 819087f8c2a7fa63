#pragma once

#include "platform/display/display.h"

namespace app {

// Clouds that drift behind the cards.
class GalleryBackground {
public:
    explicit GalleryBackground(platform::Group* parent);  // on top of what is there
    ~GalleryBackground();
    GalleryBackground(const GalleryBackground&) = delete;
    GalleryBackground& operator=(const GalleryBackground&) = delete;

    void start();

private:
    platform::Ref<platform::Group> clouds;
};

}  // namespace app
