#pragma once

#include <source_location>
#include <string>

#include <nlohmann/json_fwd.hpp>

namespace platform {
class Group;
}

namespace lib {

// Writes lines like "[INFO][name]message". Debug lines and dumps come only in debug mode, and only while the application's
// own logger is in it, too.
class Logger {
public:
    using Where = std::source_location;

    explicit Logger(std::string name = "", bool debugMode = true) : name(std::move(name)), debugMode(debugMode) {}

    void setDebugMode(bool value) { debugMode = value; }
    bool getDebugMode() const { return debugMode; }

    void setShowPath(bool value) { showPath = value; }  // lines tell the file that wrote them

    void info(const std::string& message, Where where = Where::current()) const { write("INFO", message, where); }
    void error(const std::string& message, Where where = Where::current()) const { write("ERROR", message, where); }
    void debug(const std::string& message, Where where = Where::current()) const {
        if (isDebugging()) write("DEBUG", message, where);
    }
    void dump(const std::string& title, const nlohmann::ordered_json& value, Where where = Where::current()) const;

    static std::string getMemoryUsage();  // of the program and of its pictures
    static int getDisplayObjectsNum(const platform::Group* group);  // groups themselves don't count
    void debugOnScreen(const std::string& text) const;  // in debug mode, below on the left; it stays until the next one
    static void showMemoryUsageOnScreenTop();  // one line with memory, objects and frames a second

private:
    bool isDebugging() const;
    void write(const char* level, const std::string& message, const Where& where) const;
    std::string name;
    bool debugMode, showPath = false;
};

Logger& Log();  // the application's own

// In debug mode, and for the makers: shows a line near the top of the screen for 4 seconds. A new one takes its place.
void logOnScreen(const std::string& text, bool isInEveryBuild = false);

}  // namespace lib
