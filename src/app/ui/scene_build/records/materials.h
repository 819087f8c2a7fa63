#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/ui/scene_build/records/part_params.h"

namespace app {

// A material as parts are made of it: texture, colours and physics. assets/parts/materials.json lists them.
struct MaterialPreset {
    std::string materialName;
    PartParams params;
    std::string json;  // the level file that parts of this material are built from, if it is always the same
    bool isCurrent = false;        // chosen on its colour panel at first
    bool isSelectedBlack = false;  // needs a dark check mark
};
const MaterialPreset* matsDictionary(const std::string& name);  // nullptr when there is none

// What a bench theme makes of the materials, by name. Connectors have the entry "allPin".
struct Theme {
    std::map<std::string, PartParams> materials;
    const PartParams* find(const std::string& name) const {
        auto found = materials.find(name);
        return found == materials.end() ? nullptr : &found->second;
    }
};

}  // namespace app
