#pragma once

#include <cstdint>
#include <functional>
#include <optional>

namespace pomi_services::storage_status {

// Calls back once: at once while there is room on the disk, else when the player has read the warning.
void check(std::function<void()> callback);
void check2(std::function<void()> onLow, std::function<void()> onOk);  // the same, and which of the two it was

// The room on a phone or tablet, in megabytes. Nothing elsewhere, or when it can't be told.
std::optional<std::uint64_t> get();

}  // namespace pomi_services::storage_status
