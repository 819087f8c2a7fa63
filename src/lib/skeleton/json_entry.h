#pragma once

#include <string>
#include <vector>

#include "platform/basics/color.h"
#include "platform/files/json.h"

namespace lib::skeleton {

// A JSON object as the skeleton reader sees it: an absent key (or one that is null) gives the default, or an error
// where there is none; a value of the wrong kind is an error. Errors are thrown as SkeletonError.
class JsonEntry {
public:
    // `place` says in errors what the object is.
    JsonEntry(const platform::Json& value, std::string place);

    bool has(const char* key) const { return find(key) != nullptr; }
    double number(const char* key) const;
    double number(const char* key, double absent) const;
    int whole(const char* key, int absent) const;
    int count(const char* key) const;  // 0 to 1,000,000
    std::string text(const char* key) const;
    std::string text(const char* key, const std::string& absent) const;
    // Anything but false counts as true.
    bool flag(const char* key, bool absent) const;
    // "RRGGBBAA", or "RRGGBB" with an alpha of 0.
    platform::Color color(const char* key) const;
    platform::Color color(const char* key, platform::Color absent) const;
    platform::Color darkColor(const char* key) const;

    std::vector<double> numbers(const char* key) const;
    std::vector<std::string> texts(const char* key) const;          // none when absent
    std::vector<JsonEntry> list(const char* key) const;             // none when absent
    std::vector<std::pair<std::string, JsonEntry>> members() const;  // that are objects
    std::vector<std::pair<std::string, std::string>> textMembers() const;
    std::vector<std::string> keys() const;
    JsonEntry object(const char* key) const;                        // an empty one when absent
    // The value itself, nullptr when it is absent.
    const platform::Json* find(const char* key) const;

    const std::string& where() const { return place; }

private:
    [[noreturn]] void fail(const char* key, const char* what) const;
    const platform::Json& need(const char* key) const;

    const platform::Json* value;
    std::string place;
};

}  // namespace lib::skeleton
