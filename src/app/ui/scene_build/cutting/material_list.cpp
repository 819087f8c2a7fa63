/*
 * Reads the "polygons" rows of the catalogue into a list on the first call; later calls return a
 * reference to that same list, so what one caller changes in it the others see.
 */
#include "app/ui/scene_build/cutting/material_list.h"

#include "app/ui/scene_build/records/elements_list.h"
#include "lib/graphics/mod_color.h"

namespace app {

std::string CutMaterial::textureOrDefault() const {
    return texture.empty() ? "assets/levels/ground/snow/snowland-ground2.png" : texture;
}

std::vector<CutMaterial>& materialList() {
    static std::vector<CutMaterial> materials = [] {
        std::vector<CutMaterial> made;
        for (const CatalogueRow& row : catalogue().list("polygons")) {
            CutMaterial material{row, row.params.texture(), row.params.color(), row.params.flag("selected")};
            const std::string tick = row.params.text("selectedColor");
            // A row without this text leaves selectedColor unset, and the picker then falls back
            // to a default colour.
            if (!tick.empty()) material.selectedColor = lib::HC(tick);
            made.push_back(std::move(material));
        }
        return made;
    }();
    return materials;
}

}  // namespace app
