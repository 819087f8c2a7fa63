#pragma once

#include <map>
#include <string>
#include <vector>

#include "platform/basics/color.h"
#include "platform/basics/geometry.h"

namespace platform {
class Group;
}

namespace app {

// The space that a grid lies in, as its owner knows it.
class GridSpace {
public:
    virtual platform::Point getLocalPosition(double x, double y) const = 0;  // screen -> grid space
    virtual platform::Point getWorldPosition(double x, double y) const = 0;  // and back
    virtual double getCurrentScale() const = 0;                              // zoom on the screen

protected:
    ~GridSpace() = default;
};

// Equal cells around a centre, and a finer step to which things snap.
//
// Two ways of numbering are in use. The symmetric one (`getIndexInPostion`, `getIdInPosition`) counts away from the
// centre in both directions, 0 being only the centre line; the other one counts cells through, cell 0 ending at the
// centre.
class BaseGrid {
public:
    struct Index {
        int row = 0;
        int column = 0;
        friend auto operator<=>(const Index&, const Index&) = default;
    };
    struct Cell {
        Index index;
        double x = 0;  // centre
        double y = 0;
    };

    // halfW, halfH: the fine step; 0 = half a cell.
    BaseGrid(const GridSpace* owner, double centerX, double centerY, double gridW, double gridH, double halfW = 0,
             double halfH = 0);

    Index getIndexInPostion(double x, double y) const;
    std::string getIdInPosition(double x, double y) const { return getIdInIndex(getIndexInPostion(x, y)); }
    static std::string getIdInIndex(Index index);  // "2,-3"
    static Index getIndexInId(const std::string& id);

    // Each cell is made once.
    const Cell& gridInPosition(double x, double y) const;
    const Cell& gridInIndex(Index index) const;
    void cacheGrids(double width, double height) const;  // makes those right of the centre and below it ahead
    platform::Point getGridPositionLB(double x, double y) const;  // the lower left corner of the cell around a point
    platform::Point getGridPostionInIndex(Index index) const;
    std::vector<Index> getRegion(Index around, double radius) const;  // the square around a cell, itself included

    // The nearest point of the lattice to a point on the screen, on the screen.
    platform::Point getGridPositionRB(double x, double y, bool useHalfW = false, bool useHalfH = false) const;
    // Steps on the screen.
    platform::Point getGridWH(bool useHalfW = false, bool useHalfH = false) const;
    platform::Point getHalfGridWH(bool useHalfW = false, bool useHalfH = false) const;

    // Draws the lines of the cells right of the centre and below it, about two pixels wide.
    void debugDraw(platform::Group* group, double width, double height, platform::Color color = {0, 0, 0, 0.5f}) const;

private:
    platform::Point step(bool useHalfW, bool useHalfH) const;

    const GridSpace* owner;
    double centerX, centerY, gridW, gridH, halfW, halfH;
    mutable std::map<Index, Cell> blocks;
};

}  // namespace app
