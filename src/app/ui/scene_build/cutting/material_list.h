#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/ui/scene_build/records/part_record.h"
#include "platform/basics/color.h"

namespace app {

// A sheet that shapes are cut out of.
struct CutMaterial {
    PartRecord row;  // what the cut part is made from; papers have none
    std::string texture;
    std::optional<platform::Color> color;  // tints the texture
    bool selected = false;                 // lies there at first; the last one counts
    std::optional<platform::Color> selectedColor;  // of its tick

    std::string textureOrDefault() const;
};

// Those of the catalogue. One list for the whole program: what its pictures show of a material is added to it.
std::vector<CutMaterial>& materialList();

}  // namespace app
