#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace platform {

// AES-256-CBC by passphrase, the one form of the asset archive, the save files and the packing tool. Every call gives
// other bytes for the same data. Nothing comes back from damaged data or under another passphrase.
std::string encrypt(std::string_view data, std::string_view passphrase);
std::optional<std::string> decrypt(std::string_view data, std::string_view passphrase);

std::string md5(std::string_view data);  // 32 lower-case hex digits
std::string randomBytes(std::size_t count);

}  // namespace platform
