#pragma once

#include <string>
#include <vector>

#include "platform/files/folder.h"

namespace platform {

// Reads several large pictures at once, on threads of their own. The next Texture::load of each finds it ready.
void loadAhead(const std::vector<std::string>& paths, Folder folder = Folder::resource);

}  // namespace platform
