/*
 * Finds a trail colour for each marble of the second sheet and writes them all as one table.
 * genTailColors lays the marbles out in a group, lets a timer pass so that they can be drawn, and
 * has sampleMiddles capture the group and read one pixel per marble. The result goes to
 * writeTable, whose success is passed to `done`.
 */
#include "app/devscenes/sprite_shader.h"
#include "app/lib/image.h"
#include "app/ui/scene_build/records/elements_list.h"
#include "lib/graphics/display_ext.h"
#include "lib/io/file_util.h"
#include "lib/screen.h"

namespace app {

using platform::Json;
using platform::Rect;

namespace {

constexpr double marbleSize = 80, marblePitch = 112;
constexpr int marblesInRow = 12;

platform::Ref<Rect> addMarble(platform::Group* group, const PartParams::SheetInfo& info) {
    const auto sheet = image::getSheet(info.file);
    const platform::Frame* frame = sheet ? sheet->frame(info.fName) : nullptr;
    // A missing sheet or frame stops the run, so no table is written that lacks a marble.
    if (!frame) throw std::runtime_error(info.file + " has no " + info.fName);
    // Taken before the marble is added, so it is the marble's own index: number 13 goes to column
    // 1, row 1, at (112, 112).
    const int number = group->numChildren();
    auto marble = group->add<Rect>(marblePitch * (number % marblesInRow), marblePitch * (number / marblesInRow),
                                   marbleSize, marbleSize);
    marble->name = info.fName;
    marble->fill().setFrame(sheet->texture, *frame);
    platform::Effect& effect = *marble->fill().setEffect("sd_circle_sheet");
    effect.set("wh", {marbleSize, marbleSize});
    effect.set("tiling", {frame->x / frame->sheetWidth, frame->y / frame->sheetHeight,
                          frame->width / frame->sheetWidth, frame->height / frame->sheetHeight});
    return marble;
}

// The colour in the middle of each child of the group, by its name.
Json sampleMiddles(platform::Group* group) {
    const platform::Bounds box = group->boundsInParent();
    const auto picture = platform::capture(group, {{box.xMin, box.yMin, box.xMax, box.yMax}});
    const std::vector<std::uint8_t> pixels = platform::readPixels(picture);
    Json colors = Json::object();
    for (int i = 0; i < group->numChildren(); ++i) {
        const platform::DisplayObject* marble = group->child(i);
        // The captured picture starts at the corner of the group's box, so that corner is
        // subtracted to get from the parent's coordinates to the picture's.
        const platform::Point at = group->position() + marble->position() - platform::Point{box.xMin, box.yMin};
        // Four bytes per pixel, row by row: (3, 2) in a picture 10 wide is pixel 23, byte 92.
        const std::size_t pixel = (std::size_t(at.y) * picture->pixelWidth() + std::size_t(at.x)) * 4;
        char text[8];
        std::snprintf(text, sizeof text, "#%02x%02x%02x", pixels.at(pixel), pixels.at(pixel + 1), pixels.at(pixel + 2));
        colors[marble->name] = text;
    }
    return colors;
}

}  // namespace

void TestSpriteShader::genTailColors(std::function<void(bool isWritten)> done) {
    constexpr double drawnAfter = 200;
    const auto& sheets = catalogue().marblesList;
    // Here `done` is called before the method returns, otherwise only from the timer.
    if (sheets.size() < 2 || sheets[1].items.empty()) return done(false);
    auto marbles = lib::newSubGroup(layer);
    for (const PartRecord& row : sheets[1].items) addMarble(marbles, row.params.sheetInfo().value());
    lib::centeringDisplayGroup(marbles);
    marbles->setPosition(lib::screen::CX, lib::screen::CY);
    timerMgr.setTimeout(drawnAfter, [=, this, sheet = sheets[1].file] {
        const Json colors = sampleMiddles(marbles);
        for (const auto& [name, color] : colors.items()) log(name, color.get<std::string>());
        const Json file{{lib::file_util::pathinfo(sheet).basename, colors}};
        done(writeTable("assets/tail_colors_dict.json", file));
    });
}

}  // namespace app
