#include "scripts/pictures.h"

#include "lib/ui/image_maker.h"
#include "scripts/schema.h"

namespace scripts {

platform::Ref<platform::Rect> gamePicture(const std::string& path) {
    platform::Ref<platform::Rect> picture = lib::imageMaker()(path);
    if (!picture) throw ScriptError("picture " + path + " not exists");
    return picture;
}

}  // namespace scripts
