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
// that name is read, too, and goes with the first save. null and false can't be stored.
//
// A key is the passphrase of what is encrypted; "" = that of the settings.
class Data {
public:
    using Fallback = std::function<std::optional<Json>()>;

    static bool save(const std::string& name, const Json& value, Folder folder = Folder::documents,
                     const std::string& key = "");
    // A missing file is made from the default. One that can't be read answers the default and stays as it is.
    static Json load(const std::string& name, const Json& defaultValue, Folder folder = Folder::documents,
                     const std::string& key = "");
    static Json load(const std::string& name);  // an empty object when there is none, and nothing is written

    static std::optional<Json> loadJson(const std::string& name, Folder folder,  // nothing when missing or broken
                                        const std::string& key = "");
    static std::optional<Json> loadJsonSafe(const std::string& name, Folder folder, const Fallback& fallback = nullptr,
                                            const std::string& key = "");
    static std::optional<Json> jsonDecode(const std::string& text);
    // Only a value of this type: "table", "string", "number" or "boolean".
    static std::optional<Json> jsonDecodeExt(const std::string& text, const std::string& type = "table");

    // The file itself can't be read. What the others answer then is the value before it, or nothing.
    static bool isDamaged(const std::string& name, Folder folder = Folder::documents);
    // In either form.
    static bool existsCompatibly(const std::string& name, Folder folder = Folder::documents);
    // The encrypted one goes first; a plain one of that name is then read again.
    static bool deleteCompatibly(const std::string& name, Folder folder = Folder::documents);
    // Keeps a copy of a damaged file as "<file>@damaged": the next save replaces the file itself.
    static bool keepDamaged(const std::string& name, Folder folder = Folder::documents);

    // ---- One form, whatever the name and the folder ----

    struct old {  // plain
        static bool save(const std::string& name, const Json& value, Folder folder = Folder::documents);
        static Json load(const std::string& name, const Json& defaultValue, Folder folder = Folder::documents);
        static std::optional<Json> loadJson(const std::string& name, Folder folder = Folder::documents);
        static std::optional<Json> loadJsonSafe(const std::string& name, Folder folder = Folder::documents,
                                                const Fallback& fallback = nullptr);
    };
    // Encrypted. What was left plain is read all the same.
    static bool saveCrypt(const std::string& name, const Json& value, Folder folder = Folder::documents,
                          const std::string& key = "");
    static Json loadCrypt(const std::string& name, const Json& defaultValue, Folder folder = Folder::documents,
                          const std::string& key = "");
    static std::optional<Json> loadJsonCrypt(const std::string& name, Folder folder = Folder::documents,
                                             const std::string& key = "");
    static std::optional<Json> loadJsonSafeCrypt(const std::string& name, Folder folder = Folder::documents,
                                                 const Fallback& fallback = nullptr, const std::string& key = "");

    // Which names save() and the others encrypt.
    struct CryptConfig {
        bool enable = true;
        bool all = false;  // also those with "/" in them
    };
    static CryptConfig cryptConfig;

    // ---- Encrypted texts ----

    struct CryptInfo {
        std::string file;  // as it lies there
        bool isEncrypted;
    };
    static CryptInfo getCryptInfo(const std::string& name, Folder folder = Folder::documents);
    // The file of exactly this name; nothing when it is missing or under another key.
    static std::optional<std::string> readCrypt(const std::string& file, Folder folder = Folder::documents,
                                                const std::string& key = "");
    static bool writeCrypt(const std::string& file, const std::string& text, Folder folder = Folder::documents,
                           const std::string& key = "");
    // In either form; "" when there is none.
    static std::string readCompatibly(const std::string& name, Folder folder = Folder::documents,
                                      const std::string& key = "");
};

}  // namespace lib
