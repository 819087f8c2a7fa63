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

std::uint32_t crc32(std::string_view text) {
    std::uint32_t sum = 0xFFFFFFFF;
    for (unsigned char byte : text) {
        sum ^= static_cast<std::uint32_t>(byte) << 24;
        for (int bit = 0; bit < 8; ++bit) sum = (sum << 1) ^ (sum >> 31 ? 0x04C11DB7 : 0);
    }
    return sum;
}

}  // namespace lib
