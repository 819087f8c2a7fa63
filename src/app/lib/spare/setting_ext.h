#pragma once

#include <string>

#include "platform/files/json.h"

namespace app {

// A small table of settings in a sealed file of its own. A file that was changed from outside, or was sealed with another
// key, counts as none; when a new one takes its place, it stays beside that as "NAME@damaged".
class Setting {
public:
    Setting(const std::string& id, std::string integrityKey);

    platform::Json get(const std::string& key) const;  // null when there is none
    void set(const std::string& key, platform::Json value) { values[key] = std::move(value); }
    bool save();

private:
    bool keepDamaged();

    std::string file, integrityKey;
    platform::Json values = platform::Json::object();
    bool isDamaged = false;  // the file
};

// With these values where it has none yet; saved.
Setting createSetting(const platform::Json& defaults, const std::string& id, const std::string& integrityKey);

}  // namespace app
