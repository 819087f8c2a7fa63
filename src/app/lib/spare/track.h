#pragma once

#include <functional>
#include <string>

#include "platform/files/json.h"

namespace app {

// A table that tells of every look into it and of every change, to find out who uses it. The table itself is its owner's.
class TrackedTable {
public:
    using Listener = std::function<void(TrackedTable& table, const std::string& key, const platform::Json& value)>;
    explicit TrackedTable(platform::Json& table, Listener onAccess = {}, Listener onUpdate = {})
        : table(table), onAccess(std::move(onAccess)), onUpdate(std::move(onUpdate)) {}

    platform::Json get(const std::string& key) {
        platform::Json value = table.value(key, platform::Json());
        if (onAccess) onAccess(*this, key, value);
        return value;
    }
    // Who is told still finds the old value.
    void set(const std::string& key, const platform::Json& value) {
        if (onUpdate) onUpdate(*this, key, value);
        table[key] = value;
    }

private:
    platform::Json& table;
    Listener onAccess, onUpdate;
};

}  // namespace app
