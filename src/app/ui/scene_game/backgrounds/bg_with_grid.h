#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/ui/scene_game/backgrounds/moving_background.h"
#include "platform/display/shapes.h"

namespace app::backgrounds {

struct GridLook {
    double gridW = 48;  // of a cell
    std::string gridColor = "#ffffff22", axisColor = "#ffffff00";  // every fourth line is an axis; a clear one is none
    std::optional<std::vector<double>> whOffset;  // width, height, and where the lines begin
    std::vector<double> zoom{1, 1};
};
// Lines over the whole screen, as thin as they can be.
platform::Ref<platform::Rect> addGrid(platform::Group* parent, const GridLook& look = {});

// These, in the colours of a theme, as all that lies behind a bench.
class BgWithGrid : public MovingBackground {
public:
    BgWithGrid(platform::Group* parent, const BenchTheme& theme, GridLook options = {});
    ~BgWithGrid() override;

private:
    platform::Ref<platform::Rect> grid;
};

}  // namespace app::backgrounds
