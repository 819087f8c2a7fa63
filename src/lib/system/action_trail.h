#pragma once

#include <string>

// What goes along with an error report: what the player did last, and the last step with a file.
namespace lib {

void pushAction(const std::string& action);  // the last 50 are kept; "" is ignored
std::string actionQueueToString();           // "ActionQueue:" and a line for each, oldest first

std::string& errorMsg();

}  // namespace lib
