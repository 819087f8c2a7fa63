#include "platform/input/spare/photos.h"

namespace platform {

static std::unique_ptr<PhotoSource>& present() {
    static std::unique_ptr<PhotoSource> source = std::make_unique<PhotoSource>();
    return source;
}

PhotoSource& photoSource() { return *present(); }

void usePhotoSource(std::unique_ptr<PhotoSource> source) {
    present() = source ? std::move(source) : std::make_unique<PhotoSource>();
}

}  // namespace platform
