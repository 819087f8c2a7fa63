#include "app/ui/scene_game/backgrounds/bg_with_grid.h"

#include "app/ui/scene_build/records/bench_theme.h"
#include "lib/screen.h"

namespace app::backgrounds {

using platform::Color;
namespace screen = lib::screen;

platform::Ref<platform::Rect> addGrid(platform::Group* parent, const GridLook& look) {
    auto lines = parent->add<platform::Rect>(screen::CX, screen::CY, screen::RW, screen::RH);
    lines->setFillColor(Color::fromHex(look.gridColor));
    if (platform::Effect* grid = lines->fill().setEffect("grid3")) {
        const Color axis = Color::fromHex(look.axisColor);
        grid->set("whOffset", look.whOffset.value_or(std::vector<double>{screen::RW, screen::RH, -screen::RW / 2, -screen::RH / 2}));
        grid->set("zoom", look.zoom);
        grid->set("axisColor", {axis.r, axis.g, axis.b, axis.a});
        grid->set("strokeWidth", {look.gridW, screen::getUnitPerPixel() / 2, 0, 0});
    }
    return lines;
}

BgWithGrid::BgWithGrid(platform::Group* parent, const BenchTheme& theme, GridLook options) {
    if (!theme.gridColor.empty()) options.gridColor = theme.gridColor;
    if (!theme.axisColor.empty()) options.axisColor = theme.axisColor;
    grid = addGrid(parent, options);
}

BgWithGrid::~BgWithGrid() { grid->removeSelf(); }

}  // namespace app::backgrounds
