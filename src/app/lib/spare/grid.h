#pragma once

#include <functional>
#include <vector>

#include "platform/display/display.h"

namespace app {

// A region of the screen in equal cells. Rows, columns and numbers count from 1. When the cells don't fit in evenly, the
// last ones reach beyond the region. (BaseGrid is the one that counts from a centre, without an end.)
class CellGrid {
public:
    struct Cell {
        int id = 0, row = 0, column = 0;  // the number runs row by row
        platform::Point centre;
        bool isDead = false;  // for the owner: check() leaves it out
    };

    // Into the group, if there is one, the lines are drawn.
    CellGrid(const platform::Bounds& region, double cellWidth, double cellHeight, platform::Group* group = nullptr);

    int rows() const { return rowCount; }
    int columns() const { return columnCount; }
    // nullptr where there is none. A point on the left or upper edge of the region lies in no cell.
    Cell* gridInIdx(int row, int column);
    Cell* gridInId(int id);
    Cell* gridInPos(double x, double y);
    // The square block around a cell, itself included; it reaches at least one cell each way.
    std::vector<Cell*> getNeighbor(int row, int column, double radius);
    void each(const std::function<void(Cell&)>& callback);

    // Whether a way out is open: one of so many equal sectors around the centre holds no living cell, while there is one
    // elsewhere.
    static bool check(const Cell& centre, const std::vector<const Cell*>& cells, int steps);
    // The sector of each point, from 1, clockwise from the right. 0 = on an edge between two, or too far away.
    static std::vector<int> check2(platform::Point centre, const std::vector<platform::Point>& points, int steps);

private:
    void drawLines(platform::Group* group) const;

    platform::Bounds region;
    double cellWidth, cellHeight;
    int rowCount, columnCount;
    std::vector<Cell> cells;  // row by row
};

}  // namespace app
