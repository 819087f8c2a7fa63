#include "pomi_services/common/storage_status.h"

#include "lib/system/platform.h"
#include "platform/files/files.h"
#include "pomi_services/common/native_alert.h"

namespace pomi_services::storage_status {

void check(std::function<void()> callback) { check2(callback, callback); }

void check2(std::function<void()> onLow, std::function<void()> onOk) {
    constexpr std::uint64_t leastFreeMegabytes = 200;
    const std::optional<std::uint64_t> free = get();
    if (free && *free <= leastFreeMegabytes) showAlert("storage_hint", std::move(onLow));
    else if (onOk) onOk();
}

// A desktop tells its user itself when the disk is full.
std::optional<std::uint64_t> get() {
    if (!lib::pf::isMobile() || lib::pf::isSimulator()) return {};
    const std::optional<std::uint64_t> bytes = platform::files::freeSpace();
    if (!bytes) return {};
    return *bytes / (1024 * 1024);
}

}  // namespace pomi_services::storage_status
