#pragma once

#include <string>
#include <vector>

#include "platform/files/folder.h"

namespace platform {

// Reads several pictures at once, on threads of their own. Who loads one of them right afterwards finds it ready.
void loadAhead(const std::vector<std::string>& paths, Folder folder = Folder::resource);

}  // namespace platform
