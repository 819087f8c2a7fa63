#pragma once

#include <optional>
#include <vector>

namespace app {

// A grid of equal cells, row by row. What does not fit goes on beside it, on the next page.
struct CellArea {
    int row = 1, column = 1;  // how many on a page
    double xMin = 0, xMax = 0, yMin = 0, yMax = 0;  // of the first page
    std::optional<double> moveW;  // from page to page; a screen's width when it is not given
};
struct Cell {
    double x = 0, y = 0;  // its middle
    double width = 0, height = 0;  // with a gap to its neighbours
};
std::vector<Cell> layoutSetting(const CellArea& area, int count);

}  // namespace app
