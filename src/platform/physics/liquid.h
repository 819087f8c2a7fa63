#pragma once

#include <box2d/box2d.h>

#include <cmath>
#include <cstdint>
#include <vector>

#include "platform/basics/color.h"

namespace platform {

// How drops move among themselves: gravity, pressure that keeps them apart, a pull that keeps them together, and a
// little viscosity. Lengths are Box2D's metres. In between, whoever steps it puts back what ran into something.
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

    private:
        friend class Liquid;
        int column = 0, row = 0;
        float density = 0, nearDensity = 0, pressure = 0;
    };

    explicit Liquid(float spacing);

    void move(b2Vec2 gravity, float seconds);  // gravity and viscosity, then the way of one step
    void pushApart(float seconds);             // pressure and surface pull
    void settle(float seconds);                // takes the velocities from the ways that the drops went

    // Takes away the drops for which isGone(drop) holds; answers how many.
    template <class IsGone>
    int removeIf(IsGone isGone);

    // Calls visit(drop) for every drop in the box.
    template <class Visit>
    void eachIn(const b2AABB& box, Visit visit);
    b2AABB bounds() const;

    const float spacing;  // between drops at rest
    std::vector<Drop> drops;  // add at the end, take away with removeIf

private:
    struct Pair {
        std::uint32_t first, second;
    };
    int cell(float value) const { return static_cast<int>(std::floor(value / reach)); }
    std::size_t bucket(int column, int row) const;
    void sortIntoCells();
    void findPairs();
    void renumberPairs(const std::vector<std::uint32_t>& places);

    static constexpr std::uint32_t noPlace = UINT32_MAX;
    const float reach;  // drops farther apart than this don't feel each other
    float restDensity;
    std::vector<std::uint32_t> bucketStart, sorted;
    std::vector<Pair> pairs;
};

template <class IsGone>
int Liquid::removeIf(IsGone isGone) {
    std::vector<std::uint32_t> places(drops.size());  // where each drop lies afterwards
    std::uint32_t kept = 0;
    for (std::size_t i = 0; i < drops.size(); ++i) {
        places[i] = isGone(drops[i]) ? noPlace : kept;
        if (places[i] != noPlace) drops[kept++] = drops[i];
    }
    int gone = static_cast<int>(drops.size() - kept);
    if (gone == 0) return 0;
    drops.resize(kept);
    renumberPairs(places);
    return gone;
}

template <class Visit>
void Liquid::eachIn(const b2AABB& box, Visit visit) {
    auto isInside = [&box](b2Vec2 p) {
        return p.x >= box.lowerBound.x && p.x <= box.upperBound.x && p.y >= box.lowerBound.y && p.y <= box.upperBound.y;
    };
    // Drops have moved a little since they were sorted.
    int left = cell(box.lowerBound.x - spacing), right = cell(box.upperBound.x + spacing);
    int top = cell(box.lowerBound.y - spacing), bottom = cell(box.upperBound.y + spacing);
    double cells = (right - left + 1.0) * (bottom - top + 1.0);
    if (cells > drops.size() / 2.0) {
        for (Drop& drop : drops)
            if (isInside(drop.at)) visit(drop);
        return;
    }
    for (int row = top; row <= bottom; ++row) {
        for (int column = left; column <= right; ++column) {
            std::size_t from = bucket(column, row);
            for (std::uint32_t i = bucketStart[from]; i < bucketStart[from + 1]; ++i) {
                Drop& drop = drops[sorted[i]];
                if (drop.column == column && drop.row == row && isInside(drop.at)) visit(drop);
            }
        }
    }
}

}  // namespace platform
