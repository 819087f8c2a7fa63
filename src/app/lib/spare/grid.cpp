#include "app/lib/spare/grid.h"

#include "lib/collections/helper.h"
#include "lib/math/mathlib.h"
#include "lib/screen.h"
#include "platform/display/shapes.h"

namespace app {

using platform::Bounds;
using platform::Point;

namespace {

using Triangle = std::array<Point, 3>;

std::vector<Triangle> sectorsAround(Point centre, int steps) {
    std::vector<Triangle> sectors;
    Point start = centre + Point{lib::screen::RW, 0};
    for (int i = 0; i < steps; ++i) {
        const Point end = lib::rotateAboutPoint(start, centre, 360.0 / steps);
        sectors.push_back({centre, start, end});
        start = end;
    }
    return sectors;
}

// Edges don't belong to it.
bool isWithin(Point p, const Triangle& triangle) {
    const auto& [a, b, c] = triangle;
    const double area = lib::pairkit::det(b - a, c - a), side = lib::sign(area);
    const double s = side * lib::pairkit::det(p - a, c - a), t = side * lib::pairkit::det(b - a, p - a);
    return s > 0 && t > 0 && s + t < std::abs(area);
}

}  // namespace

CellGrid::CellGrid(const Bounds& region, double cellWidth, double cellHeight, platform::Group* group)
    : region(region),
      cellWidth(cellWidth),
      cellHeight(cellHeight),
      rowCount(static_cast<int>(std::ceil(region.height() / cellHeight))),
      columnCount(static_cast<int>(std::ceil(region.width() / cellWidth))) {
    for (int row = 1; row <= rowCount; ++row)
        for (int column = 1; column <= columnCount; ++column)
            cells.push_back({static_cast<int>(cells.size()) + 1, row, column,
                             {region.xMin + (column - 0.5) * cellWidth, region.yMin + (row - 0.5) * cellHeight}});
    if (group) drawLines(group);
}

void CellGrid::drawLines(platform::Group* group) const {
    auto addLine = [&](Point from, Point way) {
        auto line = group->add<platform::Line>(std::vector<Point>{{}, way}, 2 * lib::screen::getUnitPerPixel());
        line->setPosition(from);
        line->strokeColor = {0, 0, 0, 0.5f};
    };
    for (int i = 0; i <= rowCount; ++i) addLine({region.xMin, region.yMin + i * cellHeight}, {region.width(), 0});
    for (int i = 0; i <= columnCount; ++i) addLine({region.xMin + i * cellWidth, region.yMin}, {0, region.height()});
}

CellGrid::Cell* CellGrid::gridInIdx(int row, int column) {
    if (row < 1 || row > rowCount || column < 1 || column > columnCount) return nullptr;
    return &cells[static_cast<std::size_t>((row - 1) * columnCount + column - 1)];
}

CellGrid::Cell* CellGrid::gridInId(int id) {
    return id >= 1 && id <= static_cast<int>(cells.size()) ? &cells[static_cast<std::size_t>(id) - 1] : nullptr;
}

CellGrid::Cell* CellGrid::gridInPos(double x, double y) {
    return gridInIdx(static_cast<int>(std::ceil((y - region.yMin) / cellHeight)),
                     static_cast<int>(std::ceil((x - region.xMin) / cellWidth)));
}

std::vector<CellGrid::Cell*> CellGrid::getNeighbor(int row, int column, double radius) {
    const int reach = static_cast<int>(radius / cellWidth) / 2 + 1;
    std::vector<Cell*> block;
    for (int r = row - reach; r <= row + reach; ++r)
        for (int c = column - reach; c <= column + reach; ++c)
            if (Cell* cell = gridInIdx(r, c)) block.push_back(cell);
    return block;
}

void CellGrid::each(const std::function<void(Cell&)>& callback) {
    for (Cell& cell : cells) callback(cell);
}

bool CellGrid::check(const Cell& centre, const std::vector<const Cell*>& cells, int steps) {
    std::vector<Point> living;
    for (const Cell* cell : cells)
        if (cell->id != centre.id && !cell->isDead) living.push_back(cell->centre);
    for (const Triangle& sector : sectorsAround(centre.centre, steps)) {
        const Bounds box = lib::math::boundingBox({sector.begin(), sector.end()});
        auto isInSector = [&](Point p) { return isWithin(p, sector); };
        auto isElsewhere = [&](Point p) { return !lib::checkPointInBox(p, box); };
        if (std::none_of(living.begin(), living.end(), isInSector) &&
            std::any_of(living.begin(), living.end(), isElsewhere))
            return true;
    }
    return false;
}

std::vector<int> CellGrid::check2(Point centre, const std::vector<Point>& points, int steps) {
    const std::vector<Triangle> sectors = sectorsAround(centre, steps);
    std::vector<int> found;
    for (Point p : points) {
        auto sector = std::find_if(sectors.begin(), sectors.end(), [p](const Triangle& each) { return isWithin(p, each); });
        found.push_back(sector == sectors.end() ? 0 : static_cast<int>(sector - sectors.begin()) + 1);
    }
    return found;
}

}  // namespace app
