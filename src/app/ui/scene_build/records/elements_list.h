#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/ui/scene_build/records/materials.h"
#include "app/ui/scene_build/records/part_record.h"

namespace app {

using CatalogueRow = PartRecord;

// Everything that can be placed on the bench, and the editor's settings. Built once from assets/parts/catalogue.json
// and the marble sheets; nobody changes it afterwards.
class Catalogue {
public:
    // Rows of a picker: "staticBeams", "beams", "connectors", "forces", "skins", "marbles", "polygons".
    const std::vector<CatalogueRow>& list(const std::string& key) const;

    struct MarbleSheet {
        std::string file;  // without its folder: "flags2.png"
        std::vector<CatalogueRow> items;
    };
    std::vector<MarbleSheet> marblesList;

    // Colour of the trail of a marble of this sheet ("colors") and frame; "" = it draws none.
    std::string tailColor(const std::string& sheet, const std::string& frame) const;

    struct ColorCard {
        const MaterialPreset* content;
        platform::Point tiling{1, 1};  // of the card's texture
    };
    std::vector<std::vector<ColorCard>> colorPanelInfo;  // two panels

    // Gives a saved record the present look and physics of its material. Composites, stickers and skins keep theirs.
    void replaceParams(PartRecord& record) const;

private:
    friend const Catalogue& catalogue();
    Catalogue();
    void readRows(const platform::Json& lists, const platform::Json& transforms);
    void addStickers();
    void addCourseElements();
    void addMarbles(const lib::Pose& pose);
    void readColorPanels(const platform::Json& file);
    const PartParams* findParams(const PartRecord& record) const;

    std::map<std::string, std::vector<CatalogueRow>> lists;
    platform::Json tailColorsDict;
};

const Catalogue& catalogue();

// Settings of the build editor. Colours are "#" texts.
namespace config {
inline constexpr const char* baseSpritesDir = "assets/images/sprites/";
inline constexpr const char* bkgColor = "#3e9dff";
inline constexpr const char* gridColor = "#6cb9ed";
inline constexpr const char* axisColor = "#6cb9ed";
inline constexpr const char* bkgDarkColor = "#304657";
inline constexpr const char* gridDarkColor = "#2f637566";
inline constexpr const char* axisDarkColor = "#2f6375";
inline constexpr const char* selectColor = "#88888899";
inline constexpr const char* dragRangeColor = "#c6ff8f33";
inline constexpr const char* dragRangeColor2 = "#c6ff8f33";
inline constexpr const char* toolRangeStrokeColor = "#ffffff66";
inline constexpr const char* toolRotateStrokeColor = "#ffffff66";
inline constexpr const char* toolRotateStrokeHintColor = "#00ff00ff";  // at multiples of 90 degrees
inline constexpr const char* toolResizeRectStrokeColor = "#aaaaaa88";
inline constexpr const char* toolResizeRectColor = "#ffffff88";
inline constexpr const char* toolRotateRectStorkeColor = "#aaaaaa88";
inline constexpr const char* toolRotateRectColor = "#ffffff88";
inline constexpr const char* regionMaskColor = "#33333380";
inline constexpr const char* regionMaskOutlineColor = "#000000";
inline constexpr const char* courseHintColor1 = "#FFFFCC";
inline constexpr const char* courseHintColor2 = "#ffffff";
inline constexpr const char* alignToolColor = "#ffffff88";
inline constexpr double alignToolLineWidth = 2;
inline constexpr const char* teleportEffectColor = "#ffffff88";
inline constexpr double teleportStep = 0.02;   // of its way, that a marble goes in a tick
inline constexpr double launcherTime = 3000;   // ms that a launcher ring stays
inline constexpr struct WorldScaleRange {
    double least, most;
} worldScaleRange{0.2, 3};  // of the zoom

platform::Point offsetRange();        // a part dragged out of a picker lies so far up and left of the finger
platform::Point worldCaptureRange();  // area in the middle of a thumbnail
platform::Point worldPreviewRange();
platform::Point worldRange();         // size of the work range
double bottomWallOffset();            // between the lowest part and the wall that sends marbles back, at zoom 1
platform::Point removeTranslation();  // far from everything, where no connector finds a part
}  // namespace config

}  // namespace app
