#include "script.h"

#include <fstream>
#include <sstream>
#include <stdexcept>

std::vector<Step> readScript(const std::string& file) {
    std::ifstream input(file);
    if (!input) throw std::runtime_error("no script " + file);
    std::vector<Step> steps;
    std::string text;
    for (int line = 1; std::getline(input, text); ++line) {
        std::istringstream words(text.substr(0, text.find('#')));
        Step step{line, {}, {}};
        if (!(words >> step.verb)) continue;
        for (std::string word; words >> word;) step.words.push_back(word);
        steps.push_back(step);
    }
    return steps;
}
