#include "lib/system/crypto.h"

#include "lib/system/settings.h"
#include "platform/files/crypto.h"
#include "platform/files/files.h"
#include "platform/program/log.h"

namespace lib {

std::optional<std::string> calculateMD5(const std::string& path, platform::Folder folder) {
    std::optional<std::string> bytes = platform::files::read(path, folder);
    if (!bytes) {
        platform::log("Error: file does not exist");
        return {};
    }
    return platform::md5(settings().signatureWord + *bytes);
}

}  // namespace lib
