#pragma once

#include <map>
#include <string>

namespace lib {

namespace language_helper {
// The language by which all texts are chosen: "en", "ja", "zh_hans", "zh_hant".
std::string getCurrent();
}  // namespace language_helper

// A text in the current language, from assets/texts/TABLE.json: { "yes": { "default": "Yes", "zh_hans": "是" } }.
// Without a translation it is the "default" one, or the English. An unknown key answers itself.
std::string localText(const std::string& table, const std::string& key,
                      const std::string& language = language_helper::getCurrent());
// The same from texts by language; "" when none of them will do.
std::string localText(const std::map<std::string, std::string>& texts,
                      const std::string& language = language_helper::getCurrent());

}  // namespace lib
