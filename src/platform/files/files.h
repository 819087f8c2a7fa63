#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "platform/files/folder.h"

// Files by a path inside a folder. A path is relative and stays inside its folder: one that begins with "/" or holds
// ".." is refused like a missing file. "" is the folder itself. Nothing here throws: what fails gives nothing or false.
namespace platform::files {

// Until a folder is set, it holds nothing and takes nothing. Without a path it is the user's own (data, cache and
// pictures folders as the desktop defines them), and for the resources "resources" beside the program.
void setFolder(Folder folder, const std::string& path = "");
std::string folderPath(Folder folder);

bool isSafePath(const std::string& path);
// The path as the system knows it; nothing when it is unsafe. The file need not exist.
std::optional<std::string> fullPath(const std::string& path, Folder folder);

// Resources may come from a packed archive. Once set, it alone answers reads and exists() of the resource folder.
struct Archive {
    std::function<std::optional<std::string>(const std::string& path)> read;
    std::function<bool(const std::string& path)> exists;
};
void setResourceArchive(Archive archive);

std::optional<std::string> read(const std::string& path, Folder folder);
bool exists(const std::string& path, Folder folder);  // a file or a folder

struct Attributes {
    bool isFolder = false;
    std::uint64_t size = 0;
};
std::optional<Attributes> attributes(const std::string& path, Folder folder);
// The names in a folder, in alphabetical order; nothing when there is no such folder.
std::optional<std::vector<std::string>> list(const std::string& path, Folder folder);

// Plain writing, for what can be made again. The folders of the path must exist.
bool write(const std::string& path, const std::string& bytes, Folder folder);
bool append(const std::string& path, const std::string& bytes, Folder folder);

// For what must never be lost: writes beside the old file (the name and "@tmp"), sends it to the disk, reads it back,
// and only then lets it replace the old one. Whenever the power goes, either the old or the new file is there, whole.
bool save(const std::string& path, const std::string& bytes, Folder folder);

bool makeFolders(const std::string& path, Folder folder);  // with all that lead to it
bool rename(const std::string& from, const std::string& to, Folder folder);
bool remove(const std::string& path, Folder folder);       // a file or an empty folder

// Keeps the folder for this program until it ends. False when another one has it.
bool claim(Folder folder);

// Bytes free for the user on the disk that holds the folder.
std::optional<std::uint64_t> freeSpace(Folder folder = Folder::documents);

}  // namespace platform::files
