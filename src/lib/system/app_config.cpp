#include "lib/system/app_config.h"

#include "lib/collections/data_manager.h"

namespace lib {
namespace {

constexpr const char* gameDataFile = "game_data";

Json& gameData() {
    static Json table = Json::object();
    return table;
}

}  // namespace

AppConfig& appConfig() {
    static AppConfig config;
    return config;
}

void loadGameData() {
    Json stored = Data::loadJson(gameDataFile, Folder::documents).value_or(Json::object());
    gameData() = stored.is_object() ? std::move(stored) : Json::object();
    if (getGameDataValue("openedGameCourseNum").is_null()) gameData()["openedGameCourseNum"] = 1;
}

bool updateGameData(const std::string& key, Json value) {
    gameData()[key] = std::move(value);
    return Data::save(gameDataFile, gameData());
}

Json getGameDataValue(const std::string& key, Json defaultValue) {
    auto found = gameData().find(key);
    return found == gameData().end() || found->is_null() ? defaultValue : *found;
}

}  // namespace lib
