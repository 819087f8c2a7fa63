#pragma once

#include <string>

namespace platform {

// Where the last exception of this thread was thrown: a line for each function that was running, the innermost first,
// as "program+0x12ab". addr2line -Cfe PROGRAM 0x12ab tells its name and place.
std::string traceOfLastThrow();

}  // namespace platform
