#include "app/ui/scene_build/spare/skin/skins_list.h"

#include "app/lib/image.h"
#include "lib/collections/data_manager.h"

namespace app {

namespace {

using SkinsByType = std::map<std::string, std::vector<PartRecord>>;

PartRecord rowOf(const std::string& type, const std::string& picture) {
    const bool isSticker = type == "eye" || type == "mouth" || type == "nose";
    PartRecord row;
    row.script = isSticker ? "sticker_skin" : "skin";
    row.name = std::string("assets/levels/export/skins/") + (isSticker ? "sticker" : "skin") + ".json";
    row.params.set("texture", "assets/thumbnails/" + picture + "_large.png");
    row.iconPath = "assets/thumbnails/" + picture + ".png";
    return row;
}

SkinsByType readSkins() {
    const platform::Json file =
        lib::Data::loadJson("assets/skins.json", platform::Folder::resource).value_or(platform::Json::object());
    auto names = [&file](const char* key) { return file.value(key, std::vector<std::string>()); };
    SkinsByType skins;
    for (const char* type : {"face", "eye", "mouth", "nose", "hair"})
        for (std::string name : names(type)) {
            if (name.ends_with('r')) name.back() = 'l';  // the right one is the left one's picture
            skins[type].push_back(rowOf(type, std::string(type) + "/" + name));
        }
    const std::pair<const char*, std::vector<const char*>> limbs[]{
        {"body", {"body"}}, {"hand", {"handL", "handR"}}, {"leg", {"legL", "legR"}}};
    for (const auto& [type, items] : limbs)
        for (const std::string& role : names("roles1"))
            for (const char* item : items) {
                PartRecord row = rowOf(type, "roles1/" + role + "/" + item);
                if (image::getImageInfo(row.params.text("texture"))) skins[type].push_back(std::move(row));
            }
    return skins;
}

}  // namespace

const std::vector<PartRecord>& skinsOfType(const std::string& type) {
    static const SkinsByType skins = readSkins();
    static const std::vector<PartRecord> none;
    auto found = skins.find(type);
    return found == skins.end() ? none : found->second;
}

}  // namespace app
