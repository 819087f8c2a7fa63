#pragma once

#include "app/ui/scene_build/records/saved_item.h"
#include "platform/files/json.h"

namespace app {

// The list of the player's creations ("saved.data"), to be edited entry by entry. Every change is saved at once; the
// answer tells whether that worked.
class SavedDataManager {
public:
    SavedDataManager();

    platform::Json list;  // entries {name, ...}, each with a folder "data/NAME"

    SavedItem createSavedItem(int tabId) const;  // with a new id; nothing is written
    SavedItem getItemInfo(const platform::Json& entry) const;

    bool add(const platform::Json& entry);  // takes the place of the first one of its name, or comes last
    // By their places in the list, from 0. One that is not there changes nothing.
    bool switchItems(int a, int b);
    bool deleteItem(int index);  // its folder goes at the next start
    bool addToDeleteData(const std::string& name);

private:
    bool has(int index) const { return index >= 0 && index < static_cast<int>(list.size()); }
    bool save() const;
};

}  // namespace app
