#pragma once

#include <string>
#include <vector>

#include "platform/files/folder.h"

namespace platform {

// Reads pictures beside the game, in this order. Who loads one of them soon afterwards finds it ready, or waits for it;
// one that nobody has begun is read there and then. What nobody wanted for ten seconds is forgotten at the next call.
void loadAhead(const std::vector<std::string>& paths, Folder folder = Folder::resource);
// All that lie in these folders of the resources.
void loadFoldersAhead(const std::vector<std::string>& folders);
// Nothing more is read; for the end of the program.
void endLoadAhead();

}  // namespace platform
