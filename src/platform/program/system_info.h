#pragma once

#include <cstdint>
#include <functional>
#include <set>
#include <string>

#include "platform/basics/geometry.h"

namespace platform {

// What the program can ask about itself and the machine. Read from the system at the first call; start-up, the driver
// and tests may set other values. Clocks: now() in loop.h.
struct SystemInfo {
    std::string platformName;        // "linux"
    std::string environment;         // "desktop"
    std::string architecture;        // "x86_64"
    std::string deviceModel;         // what the maker calls the computer; may be ""
    std::string language;            // "en", "zh-hans"
    std::string country;             // "GB"; "" when the user set none
    std::string applicationName;
    std::string applicationVersion;
    std::string packageId;
    std::set<std::string> preferences;  // switches of this build that are on
    Point screenInches;                 // its size; 0, 0 = the screen doesn't tell
};
SystemInfo& systemInfo();

std::uint64_t usedMemory();  // bytes this process holds

// Shows the address in the user's browser. Only web addresses; false when it could not be handed over.
bool openBrowser(const std::string& address);
// A driver run and tests open nothing: they look at what would have been opened. nullptr = the desktop's own.
void setBrowser(std::function<bool(const std::string& address)> opener);

}  // namespace platform
