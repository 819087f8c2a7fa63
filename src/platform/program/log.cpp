#include "platform/program/log.h"

#include <cstdio>
#include <mutex>
#include <set>

namespace platform {

void log(const std::string& message) {
    const std::string line = message + "\n";
    std::fwrite(line.data(), 1, line.size(), stderr);
}

void logOnce(const std::string& message) {
    static std::mutex mutex;
    static std::set<std::string> told;
    {
        std::lock_guard lock(mutex);
        if (!told.insert(message).second) return;
    }
    log(message);
}

}  // namespace platform
