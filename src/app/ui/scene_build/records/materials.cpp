#include "app/ui/scene_build/records/materials.h"

#include "lib/collections/data_manager.h"

namespace app {

using platform::Json;

namespace {

using Materials = std::map<std::string, MaterialPreset>;

Materials readMaterials() {
    Materials materials;
    Json file = lib::Data::loadJson("assets/parts/materials.json", platform::Folder::resource).value_or(Json::object());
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
    return materials;
}

}  // namespace

const MaterialPreset* matsDictionary(const std::string& name) {
    static const Materials materials = readMaterials();
    auto found = materials.find(name);
    return found == materials.end() ? nullptr : &found->second;
}

}  // namespace app
