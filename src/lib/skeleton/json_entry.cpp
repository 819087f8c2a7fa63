/*
 * Reads typed values out of a JSON object and turns bad input into errors that name the key and
 * the place. Lookups go through find, which hides the difference between absent and null; need
 * adds the error for a required key, and the typed readers check the kind before they convert.
 * Forms with a default use it only for an absent key, so a present value of the wrong kind still
 * throws. An entry keeps a pointer into the document and copies nothing, so the document must
 * outlive the entries made from it.
 */
#include "lib/skeleton/json_entry.h"

#include <algorithm>

#include "lib/skeleton/skeleton_error.h"

namespace lib::skeleton {

using platform::Color;
using platform::Json;

namespace {

Color parseColor(const std::string& hex) {
    // A pair past the end gives 0, which is how six digits get an alpha of 0. "80" becomes 128 /
    // 255, about 0.5. The callers check the digits with isHex first, since stoi throws its own
    // kind of error.
    auto part = [&](std::size_t at) {
        return at + 2 <= hex.size() ? static_cast<float>(std::stoi(hex.substr(at, 2), nullptr, 16)) / 255 : 0;
    };
    return {part(0), part(2), part(4), part(6)};
}

bool isHex(const std::string& text, std::size_t digits) {
    return text.size() == digits && text.find_first_not_of("0123456789abcdefABCDEF") == std::string::npos;
}

}  // namespace

JsonEntry::JsonEntry(const Json& value, std::string place) : value(&value), place(std::move(place)) {
    // The parameter has been moved from by now, so the message must use the member.
    if (!value.is_object()) throw SkeletonError("Not an object: " + this->place);
}

void JsonEntry::fail(const char* key, const char* what) const {
    // A wrong length in an entry placed at "bones" reads "Not a number: length (bones)".
    throw SkeletonError(std::string(what) + ": " + key + " (" + place + ")");
}

const Json* JsonEntry::find(const char* key) const {
    auto found = value->find(key);
    return found == value->end() || found->is_null() ? nullptr : &*found;
}

const Json& JsonEntry::need(const char* key) const {
    const Json* found = find(key);
    if (!found) fail(key, "Missing value");
    return *found;
}

double JsonEntry::number(const char* key) const {
    const Json& found = need(key);
    if (!found.is_number()) fail(key, "Not a number");
    return found.get<double>();
}

double JsonEntry::number(const char* key, double absent) const { return has(key) ? number(key) : absent; }

int JsonEntry::whole(const char* key, int absent) const {
    // Clamped before the cast, because converting a double outside the range of int is undefined.
    // The cast cuts towards 0: 2.7 gives 2 and -2.7 gives -2.
    return static_cast<int>(std::clamp(number(key, absent), -2e9, 2e9));
}

int JsonEntry::count(const char* key) const {
    double found = number(key);
    // The bounds are tested before the fraction is cut, so -0.5 is an error while 2.9 counts as 2.
    if (found < 0 || found > 1000000) fail(key, "Not a count");
    return static_cast<int>(found);
}

std::string JsonEntry::text(const char* key) const {
    const Json& found = need(key);
    if (!found.is_string()) fail(key, "Not a text");
    return found.get<std::string>();
}

std::string JsonEntry::text(const char* key, const std::string& absent) const { return has(key) ? text(key) : absent; }

bool JsonEntry::flag(const char* key, bool absent) const {
    const Json* found = find(key);
    if (!found) return absent;
    // Only a real false gives false: the number 0 and the text "false" both count as true.
    return !found->is_boolean() || found->get<bool>();
}

Color JsonEntry::color(const char* key) const {
    std::string hex = text(key);
    if (!isHex(hex, 8)) fail(key, "Not a colour");
    return parseColor(hex);
}

Color JsonEntry::color(const char* key, Color absent) const { return has(key) ? color(key) : absent; }

Color JsonEntry::darkColor(const char* key) const {
    std::string hex = text(key);
    if (!isHex(hex, 6)) fail(key, "Not a colour");
    return parseColor(hex);
}

// The key is required here, unlike in texts and list, but an empty array is accepted. A null among
// the items is an error.
std::vector<double> JsonEntry::numbers(const char* key) const {
    const Json& found = need(key);
    if (!found.is_array()) fail(key, "Not a list");
    std::vector<double> numbers;
    numbers.reserve(found.size());
    for (const Json& item : found) {
        if (!item.is_number()) fail(key, "Not a list of numbers");
        numbers.push_back(item.get<double>());
    }
    return numbers;
}

std::vector<std::string> JsonEntry::texts(const char* key) const {
    const Json* found = find(key);
    if (!found) return {};
    if (!found->is_array()) fail(key, "Not a list");
    std::vector<std::string> texts;
    for (const Json& item : *found) {
        if (!item.is_string()) fail(key, "Not a list of names");
        texts.push_back(item.get<std::string>());
    }
    return texts;
}

std::vector<JsonEntry> JsonEntry::list(const char* key) const {
    const Json* found = find(key);
    if (!found) return {};
    if (!found->is_array()) fail(key, "Not a list");
    std::vector<JsonEntry> entries;
    entries.reserve(found->size());
    // Every entry gets the key of the list as its place, so an error names the list and not the
    // index. An item that is not an object throws in the constructor.
    for (const Json& item : *found) entries.emplace_back(item, key);
    return entries;
}

std::vector<std::pair<std::string, JsonEntry>> JsonEntry::members() const {
    std::vector<std::pair<std::string, JsonEntry>> entries;
    // Null members are skipped, as find would treat them; any other member that is not an object
    // throws.
    for (const auto& [key, item] : value->items())
        if (!item.is_null()) entries.emplace_back(key, JsonEntry(item, key));
    return entries;
}

std::vector<std::pair<std::string, std::string>> JsonEntry::textMembers() const {
    std::vector<std::pair<std::string, std::string>> texts;
    // Members of other kinds are passed over without an error.
    for (const auto& [key, item] : value->items())
        if (item.is_string()) texts.emplace_back(key, item.get<std::string>());
    return texts;
}

std::vector<std::string> JsonEntry::keys() const {
    std::vector<std::string> keys;
    // Keys whose value is null are included, although has answers false for them.
    for (const auto& [key, item] : value->items()) keys.push_back(key);
    return keys;
}

JsonEntry JsonEntry::object(const char* key) const {
    // Static, because the returned entry keeps a pointer to it after this call ends.
    static const Json nothing = Json::object();
    const Json* found = find(key);
    return JsonEntry(found ? *found : nothing, key);
}

}  // namespace lib::skeleton
