#pragma once

#include <string>
#include <vector>

#include "platform/files/folder.h"

namespace platform {

// Reads pictures beside the game, each on a thread of its own. Who loads one of them soon afterwards finds it ready, or
// waits for it. What nobody wanted is forgotten when others have been asked for twice.
void loadAhead(const std::vector<std::string>& paths, Folder folder = Folder::resource);

}  // namespace platform
