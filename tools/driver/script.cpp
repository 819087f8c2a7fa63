/*
 * Reads a script into a flat list of steps, one for each line that has words. A "do" line is
 * replaced by the steps of the script it names, so the player never meets that verb.
 */
#include "script.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace {

void read(const std::filesystem::path& file, std::vector<Step>& steps) {
    std::ifstream input(file);
    if (!input || std::filesystem::is_directory(file)) throw std::runtime_error("no script " + file.string());
    std::string text;
    for (int line = 1; std::getline(input, text); ++line) {
        // Without a "#" the search gives npos, and the whole line is kept.
        std::istringstream words(text.substr(0, text.find('#')));
        Step step{file.filename().string() + ", line " + std::to_string(line), {}, {}};
        if (!(words >> step.verb)) continue;
        for (std::string word; words >> word;) step.words.push_back(word);
        if (step.verb != "do") {
            steps.push_back(step);
            continue;
        }
        if (step.words.empty()) throw std::runtime_error(step.place + " (do): which script?");
        int times = step.words.size() > 1 ? std::atoi(step.words[1].c_str()) : 1;
        // The name is resolved from the folder of the script that contains the line.
        for (int i = 0; i < times; ++i) read(file.parent_path() / step.words.front(), steps);
    }
}

}  // namespace

std::vector<Step> readScript(const std::string& file) {
    std::vector<Step> steps;
    read(file, steps);
    return steps;
}
