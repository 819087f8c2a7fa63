#pragma once

#include <string>

namespace platform {

void reportCaughtError();  // within a catch
void reportError(const std::string& message, const std::string& stackTrace = "");

// Runs one callback. Whatever it throws ends here: it is written to the log, counted, and told to the listeners of
// UnhandledErrorEvent. Every dispatcher calls its callbacks through this.
template <class Callback>
void guarded(Callback&& callback) {
    try {
        callback();
    } catch (...) {
        reportCaughtError();
    }
}

// How many errors were reported since the start. The driver fails a script when it is not 0.
int reportedErrors();

}  // namespace platform
