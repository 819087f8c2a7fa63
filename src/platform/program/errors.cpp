#include "platform/program/errors.h"

#include <cstdio>
#include <exception>

#include "platform/program/events.h"
#include "platform/program/stack_trace.h"

namespace platform {

namespace {

int reported = 0;
bool reporting = false;

}  // namespace

void reportError(const std::string& message, const std::string& stackTrace) {
    ++reported;
    std::fprintf(stderr, "error: %s\n", message.c_str());
    if (reporting) return;  // an error within the listeners that are being told of one
    reporting = true;
    UnhandledErrorEvent event{message, stackTrace};
    programEvents().dispatchToAll(event);
    reporting = false;
}

void reportCaughtError() {
    try {
        throw;
    } catch (const std::exception& problem) {
        reportError(problem.what(), traceOfLastThrow());
    } catch (...) {
        reportError("unknown exception", traceOfLastThrow());
    }
}

int reportedErrors() { return reported; }

}  // namespace platform
