#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/lib/graphics/brushes/brush_presets.h"
#include "lib/graphics/paint.h"
#include "lib/screen.h"

namespace app {

// The frames of a sheet from which a stamp may take one. Each is told by the texture coordinates of its corners, in the
// order of a stamp's: upper left, lower left, upper right, lower right.
class RandomFillInfo {
public:
    // Reads the sheet's description; one that is missing or broken is an error: this throws.
    RandomFillInfo(std::string type, const std::string& path,
                   platform::Folder folder = platform::Folder::resource);
    using Corners = std::array<platform::Point, 4>;
    const Corners& randomUV() const;

    std::string type;
    std::vector<Corners> frameUVs;
    std::size_t count() const { return frameUVs.size(); }
};

// Says how a stroke is stamped: how large and how far apart the stamps are, what fills them, and how they mix with what
// is there already. Whoever draws puts many stamps into one mesh and hands that to apply().
class BaseBrush {
public:
    BaseBrush();

    // Lays a row of the table over the present settings.
    void loadPreset(const BrushPreset& preset);
    void exportSetting(BaseBrush& target) const;
    BaseBrush clone() const;

    // Fill, colour and blend of a mesh whose texture coordinates run from 0 to 1 over each stamp. Its alpha is up to
    // whoever made it: see alphaChange.
    void apply(platform::Shape& mesh) const;
    // One soft disc.
    platform::Ref<platform::Rect> createDisplayObject(platform::Group* parent, double x, double y) const;

    void setColor(const std::string& text);
    void setColor(platform::Color value) { color = value; }
    void setSize(double wanted);
    double getSize() const { return sizeFunction ? realSize : size; }
    void setSizeScale(double factor);
    void setSpacingScale(double factor) { spacing = defaultSpacing * factor; }
    void setMode(BrushMode value) { mode = value; }
    platform::Blend blendMode() const;
    bool isEraserMode() const { return mode == BrushMode::erase; }
    double getDistance() const { return size * spacing; }   // between two stamps
    double getSizeChangeValue(double value) const;          // what a speed makes of the size

    std::string name = "default";
    platform::Color color{0, 0, 0, 1};
    double size, realSize, defaultSize;  // realSize: that was asked for, whatever a size function made of it
    double minimalSize = 1;
    double spacing = 0.02, defaultSpacing = 0.02;  // parts of the size
    std::string previewType = "line";
    bool randomDirection = false, trackDirection = false;
    bool alphaChange = false;
    double alphaValue = 1;
    double totalAlpha = 1;     // of a whole stroke
    bool colorChange = false;  // every mesh takes the next colour of the rainbow
    bool canChangeColor = false, sizeChangeBySpeed = false, smoothing = true;
    double hardness = 1, roundness = 1, angle = 0;
    std::vector<lib::Paint> fillPaint;  // one of them by chance; none = a soft disc
    lib::Paint defaultFill;             // of solid lines
    BrushMode mode = BrushMode::draw;

    std::vector<BaseBrush> dual;  // a brush that is several
    std::vector<platform::Point> points;  // of the stroke, where each of those is drawn by itself
    std::optional<platform::Point> lastP;
    std::optional<Range> randomSize;
    std::optional<BrushPreset::Spread> randomSpread;
    std::optional<BrushPreset::SizeChange> sizeChangeConfig;
    std::shared_ptr<const RandomFillInfo> randomFill;
    double (*sizeFunction)(BaseBrush& brush, double wanted) = nullptr;
};

}  // namespace app
