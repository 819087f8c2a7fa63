#pragma once

#include <memory>
#include <string>

namespace lib::skeleton {

struct EventData {
    std::string name;
    int intValue = 0;
    double floatValue = 0;
    std::string stringValue;
    std::string audioPath;
    double volume = 1;
    double balance = 0;
};

// One key of an event in an animation.
struct Event {
    double time = 0;  // seconds from the start of the animation
    std::shared_ptr<const EventData> data;
    int intValue = 0;
    double floatValue = 0;
    std::string stringValue;
    double volume = 1;
    double balance = 0;
};

}  // namespace lib::skeleton
