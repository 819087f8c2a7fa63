#pragma once

namespace platform {

// Contacts between many bodies in one place are found quickly, and in every run in the same order: see there. Whoever
// steps the world calls it first, which also tells the linker to take that file.
void beginStep();

}  // namespace platform
