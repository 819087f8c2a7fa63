#pragma once

#include <optional>
#include <string>

#include "platform/files/folder.h"

namespace lib {

// The program's signature of a file: the MD5 of a word of its own and the file's bytes. Nothing for a missing file.
std::optional<std::string> calculateMD5(const std::string& path, platform::Folder folder = platform::Folder::documents);

}  // namespace lib
