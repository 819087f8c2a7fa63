#pragma once

#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "platform/files/folder.h"
#include "platform/files/json.h"

namespace app {

class EditorSavedDataManager;
struct EditorItem;

// ---- What the build screen is opened for ----

// A new machine, which begins with its marbles.
struct NewCreation {};

// One of the player's own, in the documents folder.
struct SavedCreation {
    std::string dataPath;        // of its "data.json"
    std::string clonedDataPath;  // "data/NAME" of the copy that is edited instead; "" = the creation itself
    bool isPlay = false;         // it runs at once
};

// An item of the makers' own lists, which takes all saves.
struct MakersItem {
    std::shared_ptr<EditorSavedDataManager> savedDataMgr;
    std::shared_ptr<EditorItem> savedItemInfo;
    std::string dataPath;     // what it begins with, in the documents folder; "" = nothing yet
    bool isLauncher = false;  // it begins without marbles
};

struct CourseItem {
    std::string name;
    std::string dataPath;  // of its "data.json"
};

// How a course is played.
enum class CourseMode {
    strict,       // the missing pieces go where their outlines are
    free,         // they go anywhere in the course's region
    totallyFree,  // the player has all strips, on what the course brings along
    game,         // a course of a chain: the next one follows it
};

struct CourseData {
    std::string name;
    CourseMode mode = CourseMode::strict;
    std::string dataPath;  // of its "data.json"
    platform::Folder systemBaseDir = platform::Folder::resource;  // where that lies

    // The chain to which it belongs, and its place there, from 1. Only of `game`.
    int courseIndex = 0;
    std::vector<CourseItem> courseItems = {};

    std::optional<MakersItem> savesTo = {};  // instead of the player's own creations
};

// A level that is played with one of the player's creations. Not for the build screen, but for that of the game.
struct LevelToPlay {
    std::string dataPath;  // folder of the creation, with "/" at its end
    platform::Json levelInfo;
};

using SceneData = std::variant<NewCreation, SavedCreation, CourseData, MakersItem, LevelToPlay>;

// Where to go, and with what.
struct SceneInfo {
    std::string name;
    std::optional<int> pageNo;  // from 1
    SceneData sceneData = {};
    std::shared_ptr<const SceneInfo> wayBack = nullptr;  // out of the build screen; none = home
};

namespace scene_info {

SceneInfo home();
SceneInfo select(std::optional<int> pageNo = {});
SceneInfo build(SceneData sceneData = {}, const SceneInfo& wayBack = home());
SceneInfo gallery(std::optional<int> pageNo = {});
SceneInfo editorGallery(std::optional<int> pageNo = {});
SceneInfo webview(std::optional<int> pageNo = {});
// For games that bring their screen along (defineScene).
SceneInfo game(std::optional<int> pageNo, std::string dataPath, platform::Json levelInfo = nullptr);

}  // namespace scene_info
}  // namespace app
