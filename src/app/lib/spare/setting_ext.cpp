#include "app/lib/spare/setting_ext.h"

#include "platform/files/crypto.h"
#include "platform/files/files.h"
#include "platform/program/log.h"

namespace app {

using platform::Folder;
using platform::Json;

Setting::Setting(const std::string& id, std::string key) : file("settings/" + id), integrityKey(std::move(key)) {
    const auto sealed = platform::files::read(file, Folder::documents);
    if (!sealed) return;
    const auto text = platform::decrypt(*sealed, integrityKey);
    const auto read = text ? platform::decodeJson(*text).value : std::nullopt;
    if (read && read->is_object()) values = *read;
    else platform::log("damaged settings: " + file);
}

Json Setting::get(const std::string& key) const { return values.value(key, Json()); }

bool Setting::save() const {
    return platform::files::makeFolders("settings", Folder::documents) &&
           platform::files::save(file, platform::encrypt(platform::encodeJson(values), integrityKey), Folder::documents);
}

Setting createSetting(const Json& defaults, const std::string& id, const std::string& integrityKey) {
    Setting setting(id, integrityKey);
    for (const auto& [key, value] : defaults.items())
        if (setting.get(key).is_null()) setting.set(key, value);
    setting.save();
    return setting;
}

}  // namespace app
