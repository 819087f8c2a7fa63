#pragma once

#include <string>

#include "platform/files/folder.h"

namespace app {

// A machine of one of the lists in the documents folder: its folder, and what lies there.
struct SavedItem {
    std::string id;   // the folder's name
    std::string dir;  // "data/ID"
    int tabId = 0;    // of the list, from 1
    static constexpr int idLength = 12;  // of a new one

    std::string dataPath() const { return dir + "/data.json"; }
    std::string thumbPath() const { return dir + "/thumb.png"; }
};

// Letters, digits, "_", "-" and ".": what others name so may become a folder here.
bool isFolderName(const std::string& name);

// Copies a machine with its picture. False when one of the two is missing; nothing is left of it then.
bool copyMachine(const std::string& fromDir, platform::Folder fromFolder, const std::string& toDir);

}  // namespace app
