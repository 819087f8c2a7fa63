#pragma once

#include <memory>
#include <optional>
#include <string>

#include "platform/files/folder.h"

namespace app {

class EditorSavedDataManager;
struct EditorItem;

// What the build screen is opened with. As it stands here it means a new creation.
struct SceneData {
    bool isCourse = false;
    std::string mode;      // of a course: "strict", "free", "totally_free", "game_mode"
    std::string name;      // of the creation's folder or of the course
    std::string dataDir;   // with a "/" at its end
    std::string dataPath;  // of "data.json"
    platform::Folder systemBaseDir = platform::Folder::documents;  // where dataPath lies
    bool isEdit = false;         // a saved creation
    std::string clonedDataPath;  // where the copy that is edited will be saved
    bool isPlay = false;         // opens running

    // Only from the makers' own course gallery:
    std::string buildType;  // "add", "launcherEditor"
    std::shared_ptr<EditorSavedDataManager> savedDataMgr;
    std::shared_ptr<EditorItem> savedItemInfo;
};

// Where to go, and with what.
struct SceneInfo {
    std::string name;
    std::optional<int> pageNo;  // from 1
    SceneData sceneData;
};

namespace scene_info {

SceneInfo home();
SceneInfo select(std::optional<int> pageNo = {});
SceneInfo build(std::optional<int> pageNo = {}, SceneData sceneData = {});
SceneInfo gallery(std::optional<int> pageNo = {});
SceneInfo editorGallery(std::optional<int> pageNo = {});
SceneInfo webview(std::optional<int> pageNo = {});

}  // namespace scene_info
}  // namespace app
