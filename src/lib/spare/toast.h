#pragma once

#include <string>

// One short message in a grey box above everything. A new one takes its place.
namespace lib::toast {

enum class Duration { shortly = 1500, normal = 3000, longer = 5000 };  // ms
enum class Gravity { center, top, bottom };

struct Options {
    Duration duration = Duration::normal;
    Gravity gravity = Gravity::center;
};
void show(const std::string& text, Options options = {});

}  // namespace lib::toast
