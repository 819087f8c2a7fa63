#include "lib/system/action_trail.h"

#include <deque>

namespace lib {
namespace {

constexpr std::size_t longestTrail = 50;
std::deque<std::string> trail;

}  // namespace

void pushAction(const std::string& action) {
    if (action.empty()) return;
    trail.push_back(action);
    if (trail.size() > longestTrail) trail.pop_front();
}

std::string actionQueueToString() {
    std::string text = "ActionQueue:";
    for (const std::string& action : trail) text += "\n" + action;
    return text;
}

std::string& errorMsg() {
    static std::string message;
    return message;
}

}  // namespace lib
