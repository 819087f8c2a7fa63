#include "config/cleaning.h"

#include "lib/collections/data_manager.h"
#include "lib/io/file_util.h"
#include "lib/text/string_ext.h"
#include "platform/files/files.h"
#include "platform/program/log.h"

namespace config {
namespace {

using platform::Folder;
constexpr char listName[] = "delete.data";

// Only creations, the player's and the makers': a damaged list must never take all of them with it, or anything else.
bool mayBeRemoved(const std::string& path) {
    if (!platform::files::isSafePath(path) || path.find('\\') != std::string::npos) return false;
    std::vector<std::string> names = lib::fastSplit(path, '/');
    return names.size() >= 2 && (names[0] == "data" || names[0] == "course_data") &&
           std::find(names.begin(), names.end(), ".") == names.end();
}

}  // namespace

void emptyTemporaryFolder() { lib::file_util::removeDirRecursive("", Folder::temporary, true); }

void removeDeletedFiles() {
    std::optional<platform::Json> list = lib::Data::loadJson(listName, Folder::documents);
    if (!list || !list->is_array() || list->empty()) return;
    for (const platform::Json& entry : *list) {
        std::string path = entry.is_string() ? entry.get<std::string>() : "";
        if (mayBeRemoved(path)) lib::file_util::removeDirRecursive(path, Folder::documents);
        else platform::log("delete.data names something that is not removed");
    }
    lib::Data::save(listName, platform::Json::array());
}

}  // namespace config
