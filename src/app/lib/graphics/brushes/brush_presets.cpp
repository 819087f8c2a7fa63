/*
 * Holds the table of brush presets and hands out its rows by key. Small helpers build rows that
 * have much in common, makeTable() collects them and then adjusts single members, and table()
 * keeps the result for the rest of the run. A row does nothing until BaseBrush::loadPreset() lays
 * it over a brush. One row also carries a function, through which setSize() comes back here and
 * swaps the brush's settings according to the size asked for.
 */
#include "app/lib/graphics/brushes/brush_presets.h"

#include <stdexcept>

#include "app/lib/graphics/brushes/base_brush.h"

namespace app {

namespace {

using Spread = BrushPreset::Spread;
using SizeChange = BrushPreset::SizeChange;

// Up to 60 it is a crayon; larger ones spread small dots, a sixth as wide.
double crayonOrSpread(BaseBrush& brush, double wanted) {
    // Called by setSize(), so it must not call that itself. It loads a whole row each time: a
    // spacing set by hand is lost at the next change of size, while the colour stays, as rows have
    // none.
    constexpr double largestCrayon = 60;
    const bool isSpread = wanted > largestCrayon;
    // A copy, so the changes below leave the table as it is.
    BrushPreset settings = brushPreset(isSpread ? "brush_test02" : "brush_test06");
    // Both kinds go by the crayon's name, so the brush keeps it when it crosses the limit.
    settings.name = "brush_test06";
    settings.size.reset();
    // The row for spreading has no size function, and loadPreset() would take this one away; the
    // brush could then never turn back into a crayon.
    settings.sizeFunction = crayonOrSpread;
    brush.loadPreset(settings);
    // loadPreset() has just made the present size the default. The crayon's 64 is put back, so
    // that setSizeScale() keeps counting from the same size.
    brush.defaultSize = 64;
    // What getSize() answers while there is a size function: 120, although the stamps are then 20
    // wide.
    brush.realSize = wanted;
    // A wish for 60 gives stamps of 60, one for 61 gives 10, one for 120 gives 20.
    return isSpread ? std::max(std::floor(wanted / 6), 10.0) : wanted;
}

// Brushes with a stamp that is drawn by chance, each as wide as a thing that a child can see.
BrushPreset dots(std::string name, double size, double spacing, double least, double totalAlpha,
                 std::vector<std::string> fill) {
    // `least` becomes the lower limit in setSize(): with 60, a brush asked for 20 stays at 60.
    return {.name = std::move(name), .size = size, .spacing = spacing, .randomDirection = true,
            .trackDirection = false, .alphaChange = true, .alphaValue = 0.9, .totalAlpha = totalAlpha,
            .fill = std::move(fill), .minimalSize = least, .previewType = "dot"};
}

// name, size, spacing, turned by chance, turned along the stroke, alpha of strokes (0 = they don't take one), stamp
BrushPreset textured(std::string name, double size, double spacing, bool isRandom, bool isTracking, double alpha,
                     std::string fill) {
    // An alpha of 0 is a sign, not a value: it turns alphaChange off and stores 1, so the brush
    // never holds an alpha of 0 from here.
    return {.name = std::move(name), .size = size, .spacing = spacing, .randomDirection = isRandom,
            .trackDirection = isTracking, .alphaChange = alpha > 0, .alphaValue = alpha > 0 ? alpha : 1,
            .fill = {std::move(fill)}};
}

// Those that leave everything but the stamp as the brush had it.
BrushPreset plain(std::string name, double size, double spacing, std::string fill) {
    // What the brush had loaded before shows through: "brush11" after "brush01" is still turned by
    // chance and takes alpha 0.9, on a fresh brush neither.
    return {.name = std::move(name), .size = size, .spacing = spacing, .fill = {std::move(fill)}};
}

BrushPreset spread(std::string name, double size, double spacing, bool isRandom, Range jitter) {
    // alphaChange is false, so stamp() leaves the 0.9 unused. The direction and alpha members are
    // all named, so nothing of an earlier row remains in them.
    return {.name = std::move(name), .size = size, .spacing = spacing, .randomDirection = isRandom,
            .trackDirection = false, .alphaChange = false, .alphaValue = 0.9, .totalAlpha = 1,
            .fill = {"brush_test01.png"}, .randomSpread = Spread{2.9, jitter, 2}};
}

BrushPreset tracking(std::string name, double size, double spacing, std::string fill) {
    // Names both directions and all alphas, so the result doesn't depend on the row loaded before.
    return {.name = std::move(name), .size = size, .spacing = spacing, .randomDirection = false,
            .trackDirection = true, .alphaChange = false, .alphaValue = 1, .totalAlpha = 1,
            .fill = {std::move(fill)}};
}

BrushPreset crayon(std::string name, double size, double spacing, std::string sheet) {
    BrushPreset preset = tracking(std::move(name), size, spacing, "sprites/" + sheet);
    // Any text here makes loadPreset() read the .json beside the picture, so each sheet needs one.
    preset.randomFill = "sprite";
    return preset;
}

std::map<std::string, BrushPreset> makeTable() {
    // Rows are found by the key on the left, not by their name. Names may repeat: "fur" stands in
    // two rows and is no key, so brushPreset("fur") throws.
    std::map<std::string, BrushPreset> table{
        {"brush01", textured("brush01", 40, 0.25, true, false, 0.9, "brush_crayon.png")},
        {"brush02", textured("fur", 80, 0.1, true, false, 0.5, "brush09.png")},
        {"brush03", {.name = "Sampled Tip", .size = 58, .spacing = 0.17, .randomDirection = true, .alphaChange = false,
                     .alphaValue = 1, .fill = {"brush03.png"}}},
        {"brush04", plain("Sampled Tip 75", 75, 0.05, "brush04.png")},
        {"brush05", {.name = "Dry Brush Tip Light Flow", .size = 66, .spacing = 0.05, .randomDirection = true,
                     .alphaChange = false, .alphaValue = 1, .fill = {"brush05.png"}}},
        {"brush06", textured("ps1", 50, 0.1, true, false, 0.8, "ps1.png")},
        {"brush07", plain("Arrow", 104, 0.1, "brush07.png")},
        {"brush08", plain("Dot Vertical 4", 40, 0.025, "brush08.png")},
        {"brush09", textured("fur", 80, 0.2, true, false, 0.5, "brush09.png")},
        {"brush10", {.name = "Chain", .size = 100, .spacing = 0.73, .randomDirection = true, .alphaChange = true,
                     .alphaValue = 0.5, .fill = {"brush10.png"}}},
        {"brush11", plain("Chalk", 64, 0.02, "brush11.png")},
        {"brush12", dots("star", 144, 1, 60, 0.9, {"brush_stars20.png", "brush_stars21.png"})},
        {"brush13", dots("star", 144, 1, 60, 0.9, {"brush_stars.png", "brush_stars1.png"})},
        {"brush34", textured("brush34", 102, 0.03, false, false, 0.9, "ps34.png")},
        {"brushArrow", plain("Arrow", 84, 1, "brushArrow.png")},
        {"brushContour", textured("brushContour", 60, 0.08, false, false, 0, "brushEraser.png")},
        {"brushCrayon", {.name = "Crayon", .size = 36, .spacing = 0.1, .randomDirection = true,
                         .fill = {"ps80.png", "ps81.png", "ps82.png", "ps80.png", "ps81.png", "ps82.png"}}},
        {"brushCut", textured("brushCut", 10, 0.08, false, false, 0, "brushEraser.png")},
        {"brushEraser", textured("brushEraser", 60, 0.045, false, false, 0, "brushEraser.png")},
        {"brush_3lines", dots("3lines", 250, 0.004, 10, 0.9, {"brush_3lines.png"})},
        {"brush_circles", dots("brush_circles", 250, 0.5, 100, 0.6,
                               {"brush_circles.png", "brush_circles1.png", "brush_circles2.png",
                                "brush_circles4.png"})},
        {"brush_dots", dots("brush_dots", 250, 1, 100, 0.9, {"brush_dots.png", "brush_dots1.png"})},
        {"brush_hearts", dots("brush_hearts", 250, 1, 100, 0.99, {"brush_hearts.png", "brush_hearts1.png"})},
        {"brush_laser01", tracking("brush_laser01", 128, 0.1, "brush_laser01.png")},
        {"brush_stars1", dots("brush_stars1", 250, 1, 100, 0.9, {"brush_stars.png", "brush_stars1.png"})},
        {"brush_stars2", dots("brush_stars2", 200, 1, 100, 0.9, {"brush_stars20.png", "brush_stars21.png"})},
        {"brush_test01", spread("brush_test01", 4, 0.1, true, {4, 10, 0.1})},
        {"brush_test02", spread("brush_test02", 102, 0.035, false, {8, 10, 0.1})},
        {"brush_test03", spread("brush_test03", 102, 0.1, false, {8, 10, 0.1})},
        {"brush_test04", crayon("brush_test04", 32, 0.225, "brush_random_crayon02.png")},
        {"brush_test05", crayon("brush_test05", 128, 0.1, "brush_random_crayon03.png")},
        {"brush_test06", crayon("brush_test06", 64, 0.15, "brush_random_crayon06.png")},
        {"default", {.name = "default", .size = 60, .spacing = 0.1, .randomDirection = false, .trackDirection = false,
                     .alphaChange = false, .alphaValue = 0.8}},
        {"ps1", textured("ps1", 50, 0.5, true, false, 1, "ps1.png")},
        {"ps18", textured("ps16", 50, 0.1, true, false, 0.7, "ps18.png")},
        {"ps20", textured("ps20", 50, 0.2, true, false, 0.9, "ps20.png")},
        {"ps25", textured("ps25", 50, 0.2, false, true, 0.7, "ps25.png")},
        {"ps55", textured("ps55", 50, 0.8, false, true, 1, "ps55.png")},
    };
    // From here on rows get what their helper can't express. The index operator adds an empty row
    // for an unknown key, so a misspelt key would not fail but put a new brush into the table.
    table["brush34"].totalAlpha = 1;
    // dots() turns stamps by chance; these have to follow the stroke instead.
    table["brush_3lines"].randomDirection = false;
    table["brush_3lines"].trackDirection = true;
    // Neither direction is on now, so the hearts stay upright.
    table["brush_hearts"].randomDirection = false;
    table["brush_hearts"].alphaValue = 1;
    table["brush_test01"].randomSize = Range{50, 100, 0.01};
    table["brush_test01"].sizeChangeBySpeed = table["brush_test04"].sizeChangeBySpeed = true;
    // The numbers are delta, low and high: the factor leaves 1 at a value of 16 and stops at 3
    // from 48 on. The row below stops at 1.75 from 28 on.
    table["brush_test01"].sizeChangeConfig = SizeChange{16, 1, 3};
    table["brush_test04"].sizeChangeConfig = SizeChange{16, 1, 1.75};
    // Only the address is stored. Calling the function here would ask for the table while it is
    // still being built.
    table["brush_test06"].sizeFunction = crayonOrSpread;

    // The empty name is skipped by loadPreset(), so this part keeps the name of a fresh brush.
    BrushPreset light = tracking("", 128, 0.08, "brush_laser01.png");
    light.trackDirection = false;
    // No picture, so this part is a soft disc, 14 wide against the 128 of the other.
    // setSizeScale() scales each from its own default: a factor of 0.5 gives 7 and 64.
    BrushPreset core{.size = 14, .spacing = 0.1, .randomDirection = false, .trackDirection = false,
                     .alphaChange = false, .alphaValue = 1};
    table["brush_dual01"] = {.name = "brush_dual01", .dual = {light, core}};
    return table;
}

const std::map<std::string, BrushPreset>& table() {
    // Built at the first call and not changed afterwards, so references to its rows hold until the
    // program ends.
    static const std::map<std::string, BrushPreset> rows = makeTable();
    return rows;
}

}  // namespace

const BrushPreset& brushPreset(const std::string& key) {
    // Looks the key up with find(), as the map is const and a wrong key must not add a row.
    auto row = table().find(key);
    if (row == table().end()) throw std::runtime_error("there is no brush preset " + key);
    return row->second;
}

std::vector<std::string> brushPresetKeys() {
    std::vector<std::string> keys;
    // The map sorts by character code, not as a reader would: "brush34" comes before "brushArrow",
    // and that before "brush_3lines".
    for (const auto& [key, row] : table()) keys.push_back(key);
    return keys;
}

}  // namespace app
