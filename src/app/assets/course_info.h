#pragma once

#include <string>
#include <vector>

// The ready-made machines that come with the game: assets/course/course_info.json, read once.
namespace app::course_info {

struct Course {
    std::string name;  // of its folder in assets/course/
    int id = 0;

    std::string dirname() const { return "assets/course/" + name + "/"; }
    std::string dataPath() const { return dirname() + "data.json"; }
    std::string imgPath() const { return dirname() + "thumb.png"; }
};

// What a group is for, by its place in the file.
enum Group { courses = 1, homeMachines = 2, numbered = 5, skins = 6, launchers = 7 };
const std::vector<Course>& group(int number);  // empty when there is none

}  // namespace app::course_info
