#include "app/ui/scene_build/records/saved_data_manager.h"

#include "app/ui/scene_build/records/creation_store.h"
#include "app/ui/scene_build/records/delete_list.h"
#include "lib/collections/data_manager.h"
#include "lib/collections/helper.h"

namespace app {
namespace {

constexpr char savedListName[] = "saved.data", savedDir[] = "data/";

}  // namespace

SavedDataManager::SavedDataManager() : list(creation_store::loadList()) {}

bool SavedDataManager::save() const { return lib::Data::save(savedListName, list); }

SavedItem SavedDataManager::createSavedItem(int tabId) const {
    std::string id = lib::getUID(SavedItem::idLength);
    return {id, savedDir + id, tabId};
}

SavedItem SavedDataManager::getItemInfo(const platform::Json& entry) const {
    std::string id = entry["name"];
    return {id, savedDir + id};
}

bool SavedDataManager::add(const platform::Json& entry) {
    auto before =
        std::find_if(list.begin(), list.end(), [&](const auto& each) { return each["name"] == entry["name"]; });
    if (before == list.end()) list.push_back(entry);
    else *before = entry;
    return save();
}

bool SavedDataManager::switchItems(int a, int b) {
    if (!has(a) || !has(b)) return false;
    std::swap(list[a], list[b]);
    return save();
}

// Its folder is listed last: one that is still on the list must never go.
bool SavedDataManager::deleteItem(int index) {
    if (!has(index)) return false;
    std::string name = list[index]["name"];
    list.erase(list.begin() + index);
    return save() && addToDeleteData(name);
}

bool SavedDataManager::addToDeleteData(const std::string& name) { return delete_list::add(savedDir + name); }

}  // namespace app
