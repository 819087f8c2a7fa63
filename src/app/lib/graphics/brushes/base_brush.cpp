/*
 * Turns a preset row into the settings of a brush, and those settings into the fill, colour and
 * blend of a mesh. loadPreset() lays the row over the members, setSize() and the scales change
 * them afterwards, and apply() reads what is there at the moment a mesh is made. Scaling starts
 * from defaultSize, which loading sets, so a row has to be loaded first. The place in the rainbow
 * is shared by all brushes, and the frames of a sheet are shared between a brush and its copies.
 */
#include "app/lib/graphics/brushes/base_brush.h"

#include <stdexcept>

#include "app/lib/image.h"
#include "app/setting/asset_tables.h"
#include "lib/collections/data_manager.h"
#include "lib/collections/helper.h"
#include "lib/graphics/mod_color.h"
#include "lib/graphics/shader.h"

namespace app {

using platform::Blend;
using platform::Color;

namespace {

const std::string folder = "assets/images/brushes/";
constexpr double softRim = 3;  // units, on a stamp of any size

lib::Paint picture(const std::string& file) {
    lib::Paint paint;
    paint.first.filename = folder + file;
    return paint;
}

// One colour after the other, for all brushes of the program.
Color nextRainbowColor() {
    // Static, so the place outlives each mesh and brush: two brushes that paint by turns go on in
    // the same row of colours. The remainder starts over after the last one: with 7 colours, place
    // 7 gives colour 0.
    static std::size_t place = 0;
    const std::vector<Color>& colors = rainbowColors();
    if (colors.empty()) return {};
    return colors[place++ % colors.size()];
}

}  // namespace

RandomFillInfo::RandomFillInfo(std::string type, const std::string& path, platform::Folder folder)
    : type(std::move(type)) {
    const auto file = lib::Data::loadJson(path, folder);
    if (!file || !file->contains("sheet")) throw std::runtime_error("there is no sheet " + path);
    for (const platform::Frame& frame : image::framesOf((*file)["sheet"])) {
        // A frame without a sheet size can't be divided by it and is left out. Otherwise pixels
        // become parts of the sheet: x 64 and width 64 in a sheet 256 wide give 0.25 and 0.5.
        if (!(frame.sheetWidth > 0 && frame.sheetHeight > 0)) continue;
        const double left = frame.x / frame.sheetWidth, right = (frame.x + frame.width) / frame.sheetWidth;
        const double top = frame.y / frame.sheetHeight, bottom = (frame.y + frame.height) / frame.sheetHeight;
        frameUVs.push_back({{{left, top}, {left, bottom}, {right, top}, {right, bottom}}});
    }
    // randomUV() draws an index up to size - 1, so an empty list must not get past the
    // constructor.
    if (frameUVs.empty()) throw std::runtime_error("there are no frames in " + path);
}

const RandomFillInfo::Corners& RandomFillInfo::randomUV() const {
    return frameUVs[static_cast<std::size_t>(lib::randomBetween(0, static_cast<int>(frameUVs.size()) - 1))];
}

// The header declares size before realSize and defaultSize, so it is ready when they copy it. That
// order has to stay.
BaseBrush::BaseBrush()
    : size(lib::ppi(30)), realSize(size), defaultSize(size), defaultFill(picture("color.png")) {}

void BaseBrush::loadPreset(const BrushPreset& preset) {
    dual.clear();
    if (!preset.dual.empty()) {
        // Each part starts as a fresh brush, so nothing set on this one, its colour included,
        // reaches it.
        for (const BrushPreset& each : preset.dual) dual.emplace_back().loadPreset(each);
        return;
    }
    if (!preset.name.empty()) name = preset.name;
    size = preset.size.value_or(size);
    defaultSize = size;
    spacing = preset.spacing.value_or(spacing);
    defaultSpacing = spacing;
    randomDirection = preset.randomDirection.value_or(randomDirection);
    trackDirection = preset.trackDirection.value_or(trackDirection);
    alphaChange = preset.alphaChange.value_or(alphaChange);
    alphaValue = preset.alphaValue.value_or(alphaValue);
    totalAlpha = preset.totalAlpha.value_or(totalAlpha);
    // Emptied even if the row names no picture: an empty list is what makes apply() choose the
    // soft disc. The members assigned below without value_or() are likewise overwritten by the
    // row's defaults.
    fillPaint.clear();
    for (const std::string& file : preset.fill) fillPaint.push_back(picture(file));
    minimalSize = preset.minimalSize;
    previewType = preset.previewType;
    hardness = preset.hardness;
    roundness = preset.roundness;
    angle = preset.angle;
    mode = preset.mode.value_or(mode);
    colorChange = preset.colorChange;
    randomSize = preset.randomSize;
    randomSpread = preset.randomSpread;
    sizeChangeBySpeed = preset.sizeChangeBySpeed;
    if (preset.sizeChangeConfig) sizeChangeConfig = preset.sizeChangeConfig;
    sizeFunction = preset.sizeFunction;
    randomFill = nullptr;
    if (preset.randomFill.empty()) return;
    // The description lies beside the picture: "sprites/a.png" leads to "sprites/a.json". A row
    // that asks for a sheet but names no picture throws at at(0).
    const std::string sheet = folder + preset.fill.at(0);
    randomFill = std::make_shared<RandomFillInfo>(preset.randomFill, sheet.substr(0, sheet.rfind('.')) + ".json");
}

// clone() gets its settings from here alone, so a new member needs a line here to reach a copy.
void BaseBrush::exportSetting(BaseBrush& target) const {
    target.name = name;
    target.defaultSize = defaultSize;
    target.color = color;
    target.size = size;
    target.minimalSize = minimalSize;
    target.previewType = previewType;
    target.randomSpread = randomSpread;
    target.randomFill = randomFill;
    target.sizeFunction = sizeFunction;
    target.randomSize = randomSize;
    target.randomDirection = randomDirection;
    target.trackDirection = trackDirection;
    target.alphaChange = alphaChange;
    target.alphaValue = alphaValue;
    target.totalAlpha = totalAlpha;
    target.colorChange = colorChange;
    target.hardness = hardness;
    target.roundness = roundness;
    target.angle = angle;
    target.spacing = spacing;
    target.defaultSpacing = defaultSpacing;
    target.smoothing = smoothing;
    target.fillPaint = fillPaint;
    target.setMode(mode);
}

BaseBrush BaseBrush::clone() const {
    BaseBrush copy;
    exportSetting(copy);
    return copy;
}

void BaseBrush::apply(platform::Shape& mesh) const {
    platform::Fill& fill = mesh.fill();
    if (fillPaint.empty()) {
        fill.setColor({});
        // The rim is divided by the size to stay equally wide: 3 / 60 gives 0.05, 3 / 6 gives 0.5.
        // A hardness below 1 replaces it by a fixed part: 0.7 gives 0.3 at any size.
        if (platform::Effect* disc = fill.setEffect("circle"))
            disc->set("softness", hardness < 1 ? 1 - hardness : softRim / size);
    } else {
        // Drawn once for each call, so all stamps in one mesh show the same picture.
        const int choice = lib::randomBetween(0, static_cast<int>(fillPaint.size()) - 1);
        lib::fillWithPaintTable(&mesh, fillPaint[static_cast<std::size_t>(choice)]);
    }
    fill.color = colorChange ? nextRainbowColor() : color;
    fill.blend = blendMode();
}

platform::Ref<platform::Rect> BaseBrush::createDisplayObject(platform::Group* parent, double x, double y) const {
    auto disc = lib::newCircle(parent, x, y, size / 2, softRim / size);
    if (isEraserMode()) disc->fill().blend = Blend::erase;
    else disc->setFillColor(color);
    return disc;
}

void BaseBrush::setColor(const std::string& text) { color = lib::HC(text); }

void BaseBrush::setSize(double wanted) {
    wanted = std::max(wanted, minimalSize);
    if (sizeFunction) {
        // The function may load another row into this brush; its answer is assigned after that and
        // so has the last word on size. It must set realSize itself, because getSize() answers
        // that one.
        size = sizeFunction(*this, wanted);
        return;
    }
    size = realSize = wanted;
}

void BaseBrush::setSizeScale(double factor) {
    // Counts from the default, not from the present size: calling it twice with 2 gives twice the
    // default, not four times.
    if (dual.empty()) return setSize(defaultSize * factor);
    for (BaseBrush& each : dual) each.setSizeScale(factor);
}

Blend BaseBrush::blendMode() const {
    switch (mode) {
        case BrushMode::draw: return Blend::normal;
        case BrushMode::add: return Blend::add;
        case BrushMode::multiply: return Blend::multiply;
        case BrushMode::screen: return Blend::screen;
        case BrushMode::erase: return Blend::erase;
    }
    return Blend::normal;
}

double BaseBrush::getSizeChangeValue(double value) const {
    if (!sizeChangeConfig) return 1;
    // With a delta of 16 and limits of 1 and 3, a value of 8 gives 1, 32 gives 2 and 80 gives 3.
    return lib::clamp(value / sizeChangeConfig->delta, sizeChangeConfig->low, sizeChangeConfig->high);
}

}  // namespace app
