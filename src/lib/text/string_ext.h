#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace lib {

inline bool startsWith(std::string_view text, std::string_view prefix) { return text.starts_with(prefix); }
inline bool endsWith(std::string_view text, std::string_view suffix) { return text.ends_with(suffix); }
// The pieces between separators; empty ones are dropped.
std::vector<std::string> fastSplit(std::string_view text, char separator);
std::string urlEncode(std::string_view text);  // for a query value: blanks become "+"

}  // namespace lib
