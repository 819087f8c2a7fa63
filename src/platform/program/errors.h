#pragma once

#include <functional>
#include <string>

namespace platform {

// Runs one callback. Whatever it throws ends here: it is written to the log, counted, and told to the listeners of
// UnhandledErrorEvent. Every dispatcher calls its callbacks through this.
void guarded(const std::function<void()>& callback);
void reportError(const std::string& message, const std::string& stackTrace = "");

// How many errors were reported since the start. The driver fails a script when it is not 0.
int reportedErrors();

}  // namespace platform
