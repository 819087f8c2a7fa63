#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/files/folder.h"

// Both work beside the game and call back once, on the game's thread.
namespace platform::zip {

struct Result {
    bool isError = false;
    std::vector<std::string> files;  // packed or unpacked, relative to their folder
};
using Callback = std::function<void(const Result&)>;

// The files keep their paths in the archive. One that is missing is an error, and no archive is left.
void compress(const std::string& zipFile, Folder zipBaseDir, const std::vector<std::string>& srcFiles,
              Folder srcBaseDir, Callback callback);
// An archive with a path that leads out of the folder, or that would grow beyond all measure, is refused whole.
void uncompress(const std::string& zipFile, Folder zipBaseDir, Folder dstBaseDir, Callback callback);

}  // namespace platform::zip
