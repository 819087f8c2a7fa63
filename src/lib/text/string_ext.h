#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace lib {

// The pieces between separators; empty ones are dropped.
std::vector<std::string> fastSplit(std::string_view text, char separator);
std::string urlEncode(std::string_view text);  // for a query value: blanks become "+"

}  // namespace lib
