#pragma once

#include <ctime>
#include <string>
#include <vector>

#include "platform/files/json.h"

namespace lib {

// Switches and measures that the whole program reads. They last for one run.
struct AppConfig {
    bool debug = false, testMode = false;  // as the settings of the build say
    std::string deviceClass;               // the same: "phone", "tablet", "" = as the screen is

    std::time_t enableTime = 0;  // promotion starts after this moment

    std::string levelFont = "assets/fonts/level.otf";  // numbers and names of courses
    bool musicState = true;  // whether the player wants music

    int lockedGameCourseNum = 3;
    std::vector<int> openedCourseNumList{16, 3, 3, 3, 4};  // for each tab of the courses
    double blankSpace = 34;  // between a corner picture and the edges of the screen
    double sceneBuildButtonOffset = -60;
    double uploadDelay = 8000;  // ms before a creation is sent

    struct {
        bool aboutAdDisabled = true, adDisabled = false, rateDisabled = false;
    } serviceCommon;
};
AppConfig& appConfig();

// The player's progress and choices: one small table, saved whole at every update.
bool updateGameData(const std::string& key, platform::Json value);  // false when it could not be saved
platform::Json getGameDataValue(const std::string& key, platform::Json defaultValue = nullptr);
// Reads the table; called once at start.
void loadGameData();

}  // namespace lib
