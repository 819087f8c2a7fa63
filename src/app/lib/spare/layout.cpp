#include "app/lib/spare/layout.h"

#include "lib/screen.h"

namespace app {

std::vector<Cell> layoutSetting(const CellArea& area, int count) {
    constexpr double filled = 0.9;  // of a cell's place
    if (area.row < 1 || area.column < 1) return {};
    double width = (area.xMax - area.xMin) / area.column, height = (area.yMax - area.yMin) / area.row;
    double pageStep = area.moveW.value_or(lib::screen::RW);
    std::vector<Cell> cells;
    for (int i = 0; i < count; ++i) {
        int column = i % area.column, line = i / area.column;
        int row = line % area.row, page = line / area.row;
        cells.push_back({page * pageStep + area.xMin + (column + 0.5) * width, area.yMin + (row + 0.5) * height,
                         filled * width, filled * height});
    }
    return cells;
}

}  // namespace app
