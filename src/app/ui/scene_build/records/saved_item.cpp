#include "app/ui/scene_build/records/saved_item.h"

#include "app/ui/scene_build/records/delete_list.h"
#include "lib/io/file_util.h"
#include "platform/drawing/texture.h"
#include "platform/files/files.h"

namespace app {

using platform::Folder;

bool isFolderName(const std::string& name) {
    constexpr char allowed[] = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-.";
    return !name.empty() && name != "." && name != ".." && name.find_first_not_of(allowed) == std::string::npos;
}

bool copyMachine(const std::string& fromDir, Folder fromFolder, const std::string& toDir) {
    const bool isNew = !platform::files::exists(toDir, Folder::documents);
    if (!lib::file_util::makeDirP(toDir)) return false;
    for (const char* file : {"/thumb.png", "/data.json"}) {
        if (lib::file_util::copy(fromDir + file, fromFolder, toDir + file, Folder::documents)) continue;
        if (isNew) lib::file_util::removeDirRecursive(toDir);
        return false;
    }
    platform::Texture::forget(toDir + "/thumb.png", Folder::documents);
    delete_list::keep(toDir);
    return true;
}

}  // namespace app
