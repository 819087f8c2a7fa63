#pragma once

#include <functional>

namespace lib::storage_status {

// Calls back once: at once while there is room on the disk, else when the player has read the warning.
void check(std::function<void()> callback);

}  // namespace lib::storage_status
