#include "app/lib/base_grid.h"

#include <cmath>

#include "lib/collections/helper.h"

namespace app {

using platform::Point;

namespace {

int awayFromCentre(double offset, double size) {
    return lib::sign(offset) * static_cast<int>(std::ceil(std::abs(offset) / size));
}

int countedThrough(double offset, double size) { return static_cast<int>(std::ceil(offset / size)); }

}  // namespace

BaseGrid::BaseGrid(const GridSpace* owner, double centerX, double centerY, double gridW, double gridH, double halfW,
                   double halfH)
    : owner(owner),
      centerX(centerX),
      centerY(centerY),
      gridW(gridW),
      gridH(gridH),
      halfW(halfW > 0 ? halfW : gridW / 2),
      halfH(halfH > 0 ? halfH : gridH / 2) {}

BaseGrid::Index BaseGrid::getIndexInPostion(double x, double y) const {
    return {awayFromCentre(y - centerY, gridH), awayFromCentre(x - centerX, gridW)};
}

std::string BaseGrid::getIdInIndex(Index index) {
    return std::to_string(index.row) + "," + std::to_string(index.column);
}

BaseGrid::Cell BaseGrid::gridInPosition(double x, double y) const {
    Index index{countedThrough(y - centerY, gridH), countedThrough(x - centerX, gridW)};
    Point centre = getGridPostionInIndex(index);
    return {index, centre.x, centre.y};
}

Point BaseGrid::getGridPostionInIndex(Index index) const {
    return {centerX + (index.column - 0.5) * gridW, centerY + (index.row - 0.5) * gridH};
}

std::vector<BaseGrid::Index> BaseGrid::getRegion(Index around, double radius) const {
    int r = static_cast<int>(std::floor(radius));
    std::vector<Index> region;
    for (int row = around.row - r; row <= around.row + r; ++row)
        for (int column = around.column - r; column <= around.column + r; ++column) region.push_back({row, column});
    return region;
}

Point BaseGrid::step(bool useHalfW, bool useHalfH) const {
    return {useHalfW ? halfW : gridW, useHalfH ? halfH : gridH};
}

Point BaseGrid::getGridPositionRB(double x, double y, bool useHalfW, bool useHalfH) const {
    Point size = step(useHalfW, useHalfH);
    Point local = owner->getLocalPosition(x, y);
    return owner->getWorldPosition(std::round(local.x / size.x) * size.x, std::round(local.y / size.y) * size.y);
}

Point BaseGrid::getGridWH(bool useHalfW, bool useHalfH) const {
    return step(useHalfW, useHalfH) * owner->getCurrentScale();
}

Point BaseGrid::getHalfGridWH(bool useHalfW, bool useHalfH) const { return getGridWH(useHalfW, useHalfH) * 0.5; }

}  // namespace app
