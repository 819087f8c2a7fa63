#include "pomi_services/common/storage_status.h"

#include "lib/system/platform.h"
#include "platform/files/files.h"
#include "pomi_services/common/native_alert.h"

namespace pomi_services::storage_status {
namespace {

constexpr std::uint64_t leastFreeMegabytes = 200;

bool isShort() {
    std::optional<std::uint64_t> free = platform::files::freeSpace();
    return free && *free / (1024 * 1024) <= leastFreeMegabytes;
}

}  // namespace

void check(std::function<void()> callback) {
    // A desktop tells its user itself when the disk is full.
    if (lib::pf::isMobile() && !lib::pf::isSimulator() && isShort()) showAlert("storage_hint", std::move(callback));
    else callback();
}

}  // namespace pomi_services::storage_status
