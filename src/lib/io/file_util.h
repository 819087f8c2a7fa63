#pragma once

#include <optional>
#include <string>
#include <vector>

#include "platform/files/folder.h"

// Files and folders by a path inside a folder, on top of platform/files.h. Nothing here throws.
namespace lib::file_util {
using platform::Folder;

bool filesAllExists(const std::vector<std::string>& paths, Folder folder = Folder::documents);  // an empty list: false
bool isDirectory(const std::string& path, Folder folder = Folder::documents);

// The target is replaced only when all of the source is there.
bool copy(const std::string& source, Folder sourceFolder, const std::string& target, Folder targetFolder);
bool move(const std::string& source, Folder sourceFolder, const std::string& target, Folder targetFolder);

std::optional<std::vector<std::string>> readLines(const std::string& path, Folder folder = Folder::documents);

// One folder, inside another that must be there.
bool makeDirectory(const std::string& parent, const std::string& name, Folder folder = Folder::documents);
bool makeDirP(const std::string& path, Folder folder = Folder::documents);  // with all folders that lead there

struct Listing {
    std::vector<std::string> files;
    std::vector<std::string> folders;  // the path itself first, each before those inside it
};
// Without what a save leaves beside a file ("@tmp", "@old").
Listing dirRecursive(const std::string& path, Folder folder);
// Removes a file, or a folder with everything in it. Links are removed, never followed.
void removeDirRecursive(const std::string& path, Folder folder = Folder::documents, bool keepsRoot = false);

// The names in a folder that end like this, whether in capitals or not; nothing when there is no such folder.
std::optional<std::vector<std::string>> getFilesInDirectory(const std::string& path, Folder folder = Folder::documents,
                                                            const std::string& ending = "");

struct PathParts {
    std::string dirname;   // up to and with the last "/"
    std::string filename;  // the rest
    std::string basename;  // the rest up to its first "."
    std::string extname;   // from there, with the "."
};
PathParts pathinfo(const std::string& path);

}  // namespace lib::file_util
