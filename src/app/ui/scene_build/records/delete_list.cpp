#include "app/ui/scene_build/records/delete_list.h"

#include "lib/collections/data_manager.h"

namespace app::delete_list {

using platform::Json;

namespace {

constexpr char file[] = "delete.data";

Json load() {
    Json folders = lib::Data::loadJson(file, platform::Folder::documents).value_or(nullptr);
    return folders.is_array() ? folders : Json::array();
}

}  // namespace

bool add(const std::string& folder) {
    Json folders = load();
    folders.push_back(folder);
    return lib::Data::save(file, folders);
}

void keep(const std::string& folder) {
    const Json folders = load();
    Json rest = Json::array();
    for (const Json& each : folders)
        if (each != folder) rest.push_back(each);
    if (rest.size() != folders.size()) lib::Data::save(file, rest);
}

std::set<std::string> folders() {
    std::set<std::string> found;
    for (const Json& each : load())
        if (each.is_string()) found.insert(each);
    return found;
}

}  // namespace app::delete_list
