/*
 * Keeps one replaceable function for making images; assigning through the returned reference
 * changes it for later callers.
 */
#include "lib/ui/image_maker.h"

namespace lib {

std::function<platform::Ref<platform::Rect>(const std::string& path)>& imageMaker() {
    static std::function<platform::Ref<platform::Rect>(const std::string&)> maker = [](const std::string& path) {
        return platform::newImage(path);
    };
    return maker;
}

}  // namespace lib
