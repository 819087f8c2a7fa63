#pragma once

#include <functional>

namespace pomi_services::storage_status {

// Calls back once: at once while there is room on the disk, else when the player has read the warning.
void check(std::function<void()> callback);

}  // namespace pomi_services::storage_status
