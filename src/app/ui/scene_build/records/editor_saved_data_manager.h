#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/lib/network_helper/upload_helper.h"
#include "app/ui/scene_build/records/part_record.h"
#include "app/ui/scene_build/records/saved_item.h"
#include "platform/files/json.h"

namespace app {

// A machine of the makers' lists: `target` is its name in the pack of courses.
struct EditorItem : SavedItem {
    std::string target;
};

// The machines that the makers author in the game: seven tabs, which become the groups of the course pack (see
// course_info.h). The list lies in "course_saved.data", each machine in a folder of "course_data/". What changes the list
// saves it at once; the answer tells whether that worked.
class EditorSavedDataManager {
public:
    static constexpr int numTabs = 7;
    explicit EditorSavedDataManager(std::string typeName = "course");

    struct Entry {
        std::string name;    // of the folder
        std::string target;  // unique in all tabs: "m12"
    };
    struct Place {
        int tabId = 1;  // from 1
        int index = 0;  // from 0
    };
    using Tab = std::vector<Entry>;

    const std::string typeName, savedListName, savedDir;
    std::vector<Tab> list;

    // ---- Items: nothing is written ----

    EditorItem createSavedItem(int tabId, const std::string& target = "add") const;  // "add": the next free name
    EditorItem getItemInfo(const Entry& entry, int tabId) const;

    // ---- The list ----

    bool add(const Entry& entry, int tabId);               // takes the place of the one with its target, or comes last
    bool addTo(int index, const Entry& entry, int tabId);  // the same, or goes there
    bool updateItem(Place place, const Entry& entry);      // only one of the same target
    bool switchItems(Place a, Place b);
    bool deleteItem(Place place);  // its folder goes at the next start
    bool addToDeleteData(const std::string& name) const;

    // ---- The pack ----

    // Writes its index. Nothing when that fails.
    std::vector<upload_helper::File> getFiles() const;
    // The lists on the disk become those of the pack that came with the game, or of the makers' server. They are read
    // again by the next manager. When anything fails, lists and machines stay as they were.
    bool copyCourseToDocuments() const;
    struct Callbacks {
        std::function<void()> onComplete;
        std::function<void(const std::string& error)> onBlock;
    };
    void downloadCoursesFromServer(const std::string& baseURL, const Callbacks& callbacks) const;

    // The launchers of tab 7, as rows of the catalogue.
    static std::vector<PartRecord> getMyCustomComponentsList();

private:
    void translateData();
    std::string freeTarget(int number) const;
    bool has(Place place) const;
    Tab& tab(int tabId) { return list.at(static_cast<std::size_t>(tabId - 1)); }
    Entry& at(Place place) { return tab(place.tabId)[static_cast<std::size_t>(place.index)]; }
    bool save() const;
};

}  // namespace app
