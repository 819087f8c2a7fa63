#include "lib/system/storage_status.h"

#include "lib/system/native_alert.h"
#include "lib/system/platform.h"
#include "platform/files.h"

namespace lib::storage_status {
namespace {

constexpr std::uint64_t leastFreeMegabytes = 200;

bool isShort() {
    std::optional<std::uint64_t> free = platform::files::freeSpace();
    return free && *free / (1024 * 1024) <= leastFreeMegabytes;
}

}  // namespace

void check(std::function<void()> callback) {
    // A desktop tells its user itself when the disk is full.
    if (pf::isMobile() && !pf::isSimulator() && isShort()) return showAlert("storage_hint", std::move(callback));
    callback();
}

}  // namespace lib::storage_status
