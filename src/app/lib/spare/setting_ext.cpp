#include "app/lib/spare/setting_ext.h"

#include "platform/files/crypto.h"
#include "platform/files/files.h"
#include "platform/program/log.h"

namespace app {

namespace files = platform::files;
using platform::Folder;
using platform::Json;

Setting::Setting(const std::string& id, std::string key) : file("settings/" + id), integrityKey(std::move(key)) {
    const auto sealed = files::read(file, Folder::documents);
    const auto text = sealed ? platform::decrypt(*sealed, integrityKey) : std::nullopt;
    const auto read = text ? platform::decodeJson(*text).value : std::nullopt;
    if (read && read->is_object()) values = *read;
    else isDamaged = files::exists(file, Folder::documents);
}

Json Setting::get(const std::string& key) const { return values.value(key, Json()); }

// Whoever has the right key may still want it.
bool Setting::keepDamaged() {
    std::string aside = file + "@damaged";
    for (int number = 2; files::exists(aside, Folder::documents); ++number)
        aside = file + "@damaged" + std::to_string(number);
    platform::log("damaged settings: " + file);
    isDamaged = !files::rename(file, aside, Folder::documents);
    return !isDamaged;
}

bool Setting::save() {
    if (isDamaged && !keepDamaged()) return false;
    return files::makeFolders("settings", Folder::documents) &&
           files::save(file, platform::encrypt(platform::encodeJson(values), integrityKey), Folder::documents);
}

Setting createSetting(const Json& defaults, const std::string& id, const std::string& integrityKey) {
    Setting setting(id, integrityKey);
    for (const auto& [key, value] : defaults.items())
        if (setting.get(key).is_null()) setting.set(key, value);
    setting.save();
    return setting;
}

}  // namespace app
