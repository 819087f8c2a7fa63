#pragma once

#include <box2d/box2d.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <vector>

#include "platform/basics/color.h"

namespace platform {

// How drops move among themselves: gravity, pressure that keeps them apart, a pull that keeps them together, and a
// little viscosity. Lengths are Box2D's metres. A step is move, pushApart, settle; before it settles, whoever steps it
// puts back what ran into something.
class Liquid {
public:
    struct Drop {
        b2Vec2 at{0, 0};
        b2Vec2 before{0, 0};  // at the beginning of the step
        b2Vec2 velocity{0, 0};
        float secondsLeft = 0;
        bool isTensile = true;
        bool tellsContacts = false;
        std::uint32_t id = 0;
        Color color;
    };

    explicit Liquid(float spacing);

    void move(b2Vec2 gravity, float seconds);  // the way of one step
    void pushApart(float seconds);             // pressure and surface pull
    void settle(float seconds);  // takes the velocities from the ways that the drops went; then viscosity

    // Takes away the drops for which isGone(drop) holds, between two steps; answers how many.
    template <class IsGone>
    int removeIf(IsGone isGone) {
        return static_cast<int>(std::erase_if(drops, isGone));
    }

    // Calls visit(drop) for every drop in the box, within a step.
    template <class Visit>
    void eachIn(const b2AABB& box, Visit visit);
    b2AABB bounds() const;

    const float spacing;  // between drops at rest
    std::vector<Drop> drops;  // add or take away between two steps

private:
    struct Cell {
        int column, row;
        bool operator==(const Cell&) const = default;
    };
    int cell(float value) const { return static_cast<int>(std::floor(value / reach)); }
    std::uint32_t bucket(Cell cell) const;
    void sortIntoCells();
    void findNeighbours();
    void weigh();
    template <class Visit>
    void eachRange(Cell first, std::uint32_t cells, Visit visit) const;

    const float reach;  // drops farther apart than this don't feel each other
    float restDensity;

    // Most of the work is done on lists in which neighbours lie near each other, row by row. A cell's drops lie in its
    // bucket, which it may share with cells far away; the next cell of the row has the next bucket.
    std::vector<std::uint32_t> bucketStart, order;  // the order of the drops in the lists that follow
    std::vector<Cell> cells;
    std::vector<b2Vec2> places, moves;
    struct Weight {
        float pressure, nearPressure;
    };
    std::vector<Weight> weights;
    // Every pair once: the neighbours of drop i lie from neighboursStart[i] on.
    std::vector<std::uint32_t> neighboursStart, neighbours;
};

// Calls visit(from, to) for what lies in so many cells of a row: once, or twice where the buckets end.
template <class Visit>
void Liquid::eachRange(Cell first, std::uint32_t cells, Visit visit) const {
    const auto buckets = static_cast<std::uint32_t>(bucketStart.size() - 1);
    const std::uint32_t from = bucket(first), to = from + cells;
    visit(bucketStart[from], bucketStart[std::min(to, buckets)]);
    if (to > buckets) visit(0u, bucketStart[to - buckets]);
}

template <class Visit>
void Liquid::eachIn(const b2AABB& box, Visit visit) {
    auto isInside = [&box](b2Vec2 p) {
        return p.x >= box.lowerBound.x && p.x <= box.upperBound.x && p.y >= box.lowerBound.y && p.y <= box.upperBound.y;
    };
    // Drops have moved a little since they were sorted.
    const int left = cell(box.lowerBound.x - spacing), right = cell(box.upperBound.x + spacing);
    const int top = cell(box.lowerBound.y - spacing), bottom = cell(box.upperBound.y + spacing);
    if ((right - left + 1.0) * (bottom - top + 1.0) > drops.size() / 2.0) {
        for (Drop& drop : drops)
            if (isInside(drop.at)) visit(drop);
        return;
    }
    for (int row = top; row <= bottom; ++row) {
        eachRange({left, row}, right - left + 1, [&](std::uint32_t from, std::uint32_t to) {
            for (std::uint32_t i = from; i < to; ++i) {
                Drop& drop = drops[order[i]];
                if (cells[i].row == row && isInside(drop.at)) visit(drop);
            }
        });
    }
}

}  // namespace platform
