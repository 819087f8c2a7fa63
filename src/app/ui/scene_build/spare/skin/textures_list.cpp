#include "app/ui/scene_build/spare/skin/textures_list.h"

namespace app {

std::vector<CutMaterial>& texturesList() {
    constexpr int numPapers = 27;
    static std::vector<CutMaterial> papers = [] {
        std::vector<CutMaterial> made;
        for (int i = 1; i <= numPapers; ++i)
            made.emplace_back().texture = "assets/images/textures/large/" + std::to_string(i) + ".jpg";
        return made;
    }();
    return papers;
}

}  // namespace app
