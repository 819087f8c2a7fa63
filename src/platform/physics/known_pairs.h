#pragma once

namespace platform {

// Contacts between many bodies in one place are found quickly from now on: see there. Whoever makes the world calls it,
// which also tells the linker to take that file.
void rememberPairs();

}  // namespace platform
