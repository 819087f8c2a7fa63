#include "app/ui/scene_build/materials.h"

#include "lib/collections/data_manager.h"

namespace app {

using platform::Json;

namespace {

struct Tables {
    std::map<std::string, MaterialPreset> materials;
    std::map<std::string, PartParams> marbleOutlines;

    Tables() {
        Json file =
            lib::Data::loadJson("assets/parts/materials.json", platform::Folder::resource).value_or(Json::object());
        for (const auto& [name, outline] : file["marbleOutlines"].items()) marbleOutlines[name] = PartParams(outline);
        for (const auto& [name, row] : file["matsDictionary"].items()) {
            MaterialPreset& preset = materials[name];
            preset.materialName = name;
            preset.params = PartParams(row["params"]);
            // The file names a physics preset; parts and records carry it whole.
            if (std::string known = preset.params.text("physicProps"); !known.empty())
                preset.params.set("physicProps", file["physicMaterial"][known]);
            preset.json = row.value("json", "");
            preset.isCurrent = row.value("isCurrent", false);
            preset.isSelectedBlack = row.value("isSelectedBlack", false);
        }
    }
};

const Tables& tables() {
    static const Tables all;
    return all;
}

}  // namespace

const MaterialPreset* matsDictionary(const std::string& name) {
    auto found = tables().materials.find(name);
    return found == tables().materials.end() ? nullptr : &found->second;
}

const PartParams& marbleOutline(const std::string& name) {
    static const PartParams none;
    auto found = tables().marbleOutlines.find(name);
    return found == tables().marbleOutlines.end() ? none : found->second;
}

}  // namespace app
