#pragma once

#include <functional>
#include <optional>
#include <string>

#include "platform/files/folder.h"
#include "platform/files/json.h"

namespace lib {
using platform::Folder;
using platform::Json;

// The program's small files, one JSON value each. A save is written beside the old file, read back and compared, and
// only then replaces it: whatever happens meanwhile, the old or the new value is there, whole. The value before it
// stays as "<file>@old" and is read when the file itself is damaged.
//
// Files at the top of the documents folder (no "/" in the name) are stored encrypted as "<name>_c". A plain file of
// that name, left by an earlier version, is still read, and goes with the first save. null and false can't be stored.
class Data {
public:
    static bool save(const std::string& name, const Json& value, Folder folder = Folder::documents);
    // A missing file is made from the default. One that can't be read answers the default and stays as it is.
    static Json load(const std::string& name, const Json& defaultValue, Folder folder = Folder::documents);
    static Json load(const std::string& name);  // an empty object when there is none, and nothing is written

    static std::optional<Json> loadJson(const std::string& name, Folder folder);  // nothing when missing or broken
    static std::optional<Json> loadJsonSafe(const std::string& name, Folder folder,
                                            const std::function<std::optional<Json>()>& fallback = nullptr);
    static std::optional<Json> jsonDecode(const std::string& text);

    // The file itself can't be read. What the others answer then is the value before it, or nothing.
    static bool isDamaged(const std::string& name, Folder folder = Folder::documents);
    // A top-level file of the documents folder, in either form.
    static bool existsCompatibly(const std::string& name, Folder folder = Folder::documents);
    // The encrypted one goes first; a plain one of that name is then read again.
    static bool deleteCompatibly(const std::string& name, Folder folder = Folder::documents);
    // Keeps a copy of a damaged file as "<file>@damaged": the next save replaces the file itself.
    static bool keepDamaged(const std::string& name, Folder folder = Folder::documents);
};

}  // namespace lib
