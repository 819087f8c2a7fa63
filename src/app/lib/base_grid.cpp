#include "app/lib/base_grid.h"

#include <cmath>
#include <cstdio>

#include "lib/collections/helper.h"
#include "lib/screen.h"
#include "platform/display/shapes.h"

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

BaseGrid::Index BaseGrid::getIndexInId(const std::string& id) {
    Index index;
    std::sscanf(id.c_str(), "%d,%d", &index.row, &index.column);
    return index;
}

const BaseGrid::Cell& BaseGrid::gridInPosition(double x, double y) const {
    return gridInIndex({countedThrough(y - centerY, gridH), countedThrough(x - centerX, gridW)});
}

const BaseGrid::Cell& BaseGrid::gridInIndex(Index index) const {
    const Point centre = getGridPostionInIndex(index);
    return blocks.try_emplace(index, Cell{index, centre.x, centre.y}).first->second;
}

void BaseGrid::cacheGrids(double width, double height) const {
    const Index first = getIndexInPostion(centerX + gridW / 2, centerY + gridH / 2);
    const Index last = getIndexInPostion(centerX + width - gridW / 2, centerY + height - gridH / 2);
    for (int row = first.row; row <= last.row; ++row)
        for (int column = first.column; column <= last.column; ++column) gridInIndex({row, column});
}

Point BaseGrid::getGridPositionLB(double x, double y) const {
    const Index index = gridInPosition(x, y).index;
    return {centerX + (index.column - 1) * gridW, centerY + index.row * gridH};
}

void BaseGrid::debugDraw(platform::Group* group, double width, double height, platform::Color color) const {
    auto draw = [&](Point from, Point to) {
        auto line = group->add<platform::Line>(std::vector<Point>{from, to}, 2 * lib::screen::getUnitPerPixel());
        line->strokeColor = color;
    };
    const Index last = getIndexInPostion(centerX + width, centerY + height);
    for (int row = 0; row <= last.row; ++row)
        draw({centerX, centerY + row * gridH}, {centerX + width, centerY + row * gridH});
    for (int column = 0; column <= last.column; ++column)
        draw({centerX + column * gridW, centerY}, {centerX + column * gridW, centerY + height});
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
