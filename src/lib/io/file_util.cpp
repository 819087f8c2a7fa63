#include "lib/io/file_util.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <sstream>

#include "lib/system/action_trail.h"
#include "platform/files/files.h"
#include "platform/program/log.h"

namespace lib::file_util {
namespace fs = std::filesystem;
namespace files = platform::files;

namespace {

std::string withoutLastSlash(const std::string& path) {
    return path.ends_with('/') ? path.substr(0, path.size() - 1) : path;
}

std::string joined(const std::string& folder, const std::string& name) {
    return folder.empty() ? name : folder + "/" + name;
}

bool isLink(const std::string& path, Folder folder) {
    std::optional<std::string> full = files::fullPath(path, folder);
    std::error_code error;
    return full && fs::is_symlink(*full, error);
}

}  // namespace

bool filesAllExists(const std::vector<std::string>& paths, Folder folder) {
    auto isThere = [&](const std::string& path) { return files::exists(path, folder); };
    return !paths.empty() && std::all_of(paths.begin(), paths.end(), isThere);
}

bool isDirectory(const std::string& path, Folder folder) {
    std::optional<files::Attributes> found = files::attributes(path, folder);
    return found && found->isFolder;
}

bool copy(const std::string& source, Folder sourceFolder, const std::string& target, Folder targetFolder) {
    errorMsg() = source;
    std::optional<std::string> bytes = files::read(source, sourceFolder);
    return bytes && files::save(target, *bytes, targetFolder);
}

bool move(const std::string& source, Folder sourceFolder, const std::string& target, Folder targetFolder) {
    if (sourceFolder == targetFolder && source == target) return files::exists(source, sourceFolder);
    return copy(source, sourceFolder, target, targetFolder) && files::remove(source, sourceFolder);
}

std::optional<std::vector<std::string>> readLines(const std::string& path, Folder folder) {
    const std::optional<std::string> text = files::read(path, folder);
    if (!text) return {};
    std::vector<std::string> lines;
    std::istringstream stream(*text);
    for (std::string line; std::getline(stream, line);) lines.push_back(line);
    return lines;
}

bool makeDirectory(const std::string& parent, const std::string& name, Folder folder) {
    const std::string inside = withoutLastSlash(parent);
    if (isDirectory(inside, folder)) return files::makeFolders(joined(inside, name), folder);
    platform::log("Parent directory doesn't exist.");
    return false;
}

bool makeDirP(const std::string& path, Folder folder) {
    std::string inside = withoutLastSlash(path);
    if (path.starts_with('/')) inside.erase(0, std::min<std::size_t>(1, inside.size()));
    return files::makeFolders(inside, folder);
}

Listing dirRecursive(const std::string& path, Folder folder) {
    std::string root = withoutLastSlash(path);
    Listing all{{}, {root}};
    for (const std::string& name : files::list(root, folder).value_or(std::vector<std::string>{})) {
        if (name.ends_with("@tmp") || name.ends_with("@old")) continue;
        std::string inner = joined(root, name);
        if (!isDirectory(inner, folder) || isLink(inner, folder)) {
            all.files.push_back(inner);
            continue;
        }
        Listing below = dirRecursive(inner, folder);
        all.files.insert(all.files.end(), below.files.begin(), below.files.end());
        all.folders.insert(all.folders.end(), below.folders.begin(), below.folders.end());
    }
    return all;
}

void removeDirRecursive(const std::string& path, Folder folder, bool keepsRoot) {
    std::string root = withoutLastSlash(path);
    std::optional<std::string> full = files::fullPath(root, folder);
    if (!full || folder == Folder::resource || (root.empty() && !keepsRoot)) return;
    std::error_code ignored;  // what can't be removed stays
    if (!keepsRoot || !isDirectory(root, folder) || isLink(root, folder)) {
        fs::remove_all(*full, ignored);
        return;
    }
    for (const std::string& name : files::list(root, folder).value_or(std::vector<std::string>{}))
        fs::remove_all(*full + "/" + name, ignored);
}

std::optional<std::vector<std::string>> getFilesInDirectory(const std::string& path, Folder folder,
                                                            const std::string& ending) {
    std::optional<std::vector<std::string>> names = files::list(withoutLastSlash(path), folder);
    auto inCapitals = [](std::string text) {
        for (char& c : text) c = static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
        return text;
    };
    auto isOther = [&](const std::string& name) {
        return name == ".DS_Store" || !inCapitals(name).ends_with(inCapitals(ending));
    };
    if (names) std::erase_if(*names, isOther);
    return names;
}

PathParts pathinfo(const std::string& path) {
    std::size_t name = path.rfind('/') + 1;  // 0 when there is no "/"
    PathParts parts{path.substr(0, name), path.substr(name), {}, {}};
    std::size_t dot = std::min(parts.filename.find('.'), parts.filename.size());
    parts.basename = parts.filename.substr(0, dot);
    parts.extname = parts.filename.substr(dot);
    return parts;
}

}  // namespace lib::file_util
