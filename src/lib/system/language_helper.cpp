#include "lib/system/language_helper.h"

#include "lib/collections/data_manager.h"
#include "platform/program/system_info.h"

namespace lib {
namespace {

const Json& textTable(const std::string& name) {
    static std::map<std::string, Json> tables;
    auto [table, isNew] = tables.try_emplace(name);
    std::string file = "assets/texts/" + name + ".json";
    if (isNew) table->second = Data::loadJson(file, Folder::resource).value_or(Json::object());
    return table->second;
}

// The text in this language, or in that of a country where it is spoken. nullptr when there is none.
const Json* translation(const Json& entry, const std::string& language) {
    if (language == "nb" || language == "nn") return translation(entry, "no");
    auto text = entry.find(language);
    for (auto each = entry.begin(); text == entry.end() && each != entry.end(); ++each)
        if (each.key().starts_with(language + "_")) text = each;
    return text != entry.end() && text->is_string() ? &*text : nullptr;
}

const Json* bestText(const Json& entry, const std::string& current) {
    for (const std::string& language : {current, std::string("default"), std::string("en")})
        if (const Json* text = translation(entry, language)) return text;
    return nullptr;
}

}  // namespace

std::string language_helper::getCurrent() {
    std::string code = platform::systemInfo().language;
    std::replace(code.begin(), code.end(), '-', '_');
    return code.empty() ? "en" : code;
}

std::string localText(const std::string& table, const std::string& key, const std::string& current) {
    const Json& texts = textTable(table);
    auto entry = texts.find(key);
    if (entry == texts.end() || !entry->is_object()) return key;
    const Json* text = bestText(*entry, current);
    return text ? text->get<std::string>() : key;
}

std::string localText(const std::map<std::string, std::string>& texts, const std::string& current) {
    const Json entry = texts;
    const Json* text = bestText(entry, current);
    return text ? text->get<std::string>() : "";
}

}  // namespace lib
