#pragma once

#include <string>

namespace platform {

// One line on the error output, from any thread. Never give it keys, passwords or what a player wrote.
void log(const std::string& message);
// The same, told once however often it happens: a missing picture that is asked for at every frame.
void logOnce(const std::string& message);

}  // namespace platform
