#pragma once

#include <optional>
#include <string>
#include <vector>

namespace app {

class BaseBrush;

// What a stamp does to what lies below it. Erasing leaves 1 - alpha of it.
enum class BrushMode { draw, add, multiply, screen, erase };

// Sizes, or whatever else is to be drawn by chance.
struct Range {
    double min = 0, max = 0, step = 0;
};

// The settings of a brush as a row of the table in brush_presets.cpp. What a row leaves out, a brush that loads it
// keeps as it was.
struct BrushPreset {
    std::string name;
    std::optional<double> size;     // of a stamp, in content units
    std::optional<double> spacing;  // between two stamps, as a part of the size
    std::optional<bool> randomDirection, trackDirection;  // how stamps are turned
    std::optional<bool> alphaChange;                      // strokes take alphaValue
    std::optional<double> alphaValue, totalAlpha;
    std::vector<std::string> fill;  // pictures below assets/images/brushes/, of which one is drawn; none = a soft disc
    double minimalSize = 1;
    std::string previewType = "line";
    double hardness = 1, roundness = 1, angle = 0;
    std::optional<BrushMode> mode;
    bool colorChange = false;

    std::optional<Range> randomSize;
    struct Spread {
        double percentage = 0;
        Range spreadJitterRange;
        double amount = 0;
    };
    std::optional<Spread> randomSpread;
    bool sizeChangeBySpeed = false;
    struct SizeChange {
        double delta = 1, low = 1, high = 1;
    };
    std::optional<SizeChange> sizeChangeConfig;
    std::string randomFill;  // "sprite": the picture is a sheet, described by the file beside it
    double (*sizeFunction)(BaseBrush& brush, double wanted) = nullptr;  // answers the size of a stamp

    std::vector<BrushPreset> dual;  // a brush made of several; nothing else of the row counts then
};

// By the row's key ("brushCut"). A key that is not in the table is an error: this throws.
const BrushPreset& brushPreset(const std::string& key);
std::vector<std::string> brushPresetKeys();

}  // namespace app
