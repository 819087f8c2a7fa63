#pragma once

#include <string>

#include "platform/files/folder.h"

namespace platform {

// On a small screen "NAME@other.png" is read in place of "NAME.png", where there is one: for pictures that are shown at a
// listed size, whatever their file has.
std::string fittingPicture(const std::string& path, Folder folder);
std::string plainPicture(const std::string& path);  // the one that it stands for

}  // namespace platform
