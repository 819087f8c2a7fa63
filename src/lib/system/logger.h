#pragma once

#include <string>

#include "platform/display.h"

namespace lib {

// Writes lines like "[INFO][name]message". Debug lines come only in debug mode.
class Logger {
public:
    explicit Logger(std::string name = "", bool debugMode = true) : name(std::move(name)), debugMode(debugMode) {}

    void setDebugMode(bool value) { debugMode = value; }
    bool getDebugMode() const { return debugMode; }

    void info(const std::string& message) const { write("INFO", message); }
    void error(const std::string& message) const { write("ERROR", message); }
    void debug(const std::string& message) const {
        if (debugMode) write("DEBUG", message);
    }

    static std::string getMemoryUsage();
    static int getDisplayObjectsNum(const platform::Group* group);  // groups themselves don't count
    static void showMemoryUsageOnScreenTop();  // a line with memory, objects and frames a second; asking twice gives one

private:
    void write(const char* level, const std::string& message) const;
    std::string name;
    bool debugMode;
};

Logger& Log();  // the application's own

// Shows a line near the top of the screen for 4 seconds; a new one takes its place.
void logOnScreen(const std::string& text);

}  // namespace lib
