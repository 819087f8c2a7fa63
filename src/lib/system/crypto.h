#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/files/folder.h"

namespace lib {

// The program's signature of a file: the MD5 of a word of its own and the file's bytes. Nothing for a missing file.
std::optional<std::string> calculateMD5(const std::string& path, platform::Folder folder = platform::Folder::documents);

// The checksum CRC-32/MPEG-2 of a text's bytes.
std::uint32_t crc32(std::string_view text);

}  // namespace lib
