#include "platform/physics/liquid.h"

#include <algorithm>

namespace platform {

namespace {

constexpr float usualStep = 1 / 120.0f;
// Found by trying: a pot of 500 drops stays flat and keeps nearly all of its volume, and a falling jet keeps together.
constexpr float stiffness = 0.12f;      // of the pressure
constexpr float nearStiffness = 0.08f;  // of what keeps two drops from lying on each other
constexpr float pull = 0.7f;            // surface pull, a share of the pressure
constexpr float viscosity = 0.02f;
constexpr float fastest = 1.0f;         // spacings a step

}  // namespace

Liquid::Liquid(float spacing) : spacing(spacing), reach(2 * spacing) {
    // In a lattice of equal triangles each drop has six neighbours near by and six farther off. The rest density is the
    // one at which such a lattice neither grows nor shrinks.
    constexpr float near = 0.5f, far = 1 - 0.8660254f, farther = 1.7320508f;  // closeness, and the way to the far ones
    float density = 6 * (near * near + far * far);
    float nearDensity = 6 * (near * near * near + far * far * far);
    float push = nearStiffness * nearDensity * (near * near + farther * far * far) / (near + farther * far);
    restDensity = density + push / (stiffness * pull);
}

std::uint32_t Liquid::bucket(Cell cell) const {
    constexpr std::uint32_t rowLength = 509;  // wider water costs a little more time
    return (static_cast<std::uint32_t>(cell.row) * rowLength + static_cast<std::uint32_t>(cell.column)) &
           static_cast<std::uint32_t>(bucketStart.size() - 2);
}

void Liquid::sortIntoCells() {
    const std::size_t count = drops.size();
    std::size_t buckets = 4096;
    while (buckets < 2 * count) buckets *= 2;
    bucketStart.assign(buckets + 1, 0);
    std::vector<Cell> found(count);
    for (std::size_t i = 0; i < count; ++i) {
        found[i] = {cell(drops[i].at.x), cell(drops[i].at.y)};
        ++bucketStart[bucket(found[i])];
    }
    for (std::size_t i = 1; i <= buckets; ++i) bucketStart[i] += bucketStart[i - 1];
    order.resize(count);
    cells.resize(count);
    places.resize(count);
    for (std::size_t i = 0; i < count; ++i) {
        const std::uint32_t place = --bucketStart[bucket(found[i])];
        order[place] = static_cast<std::uint32_t>(i);
        cells[place] = found[i];
        places[place] = drops[i].at;
    }
}

// Each drop looks at those behind it in its cell and row, and in the row below: so every pair is found once.
void Liquid::findNeighbours() {
    const auto count = static_cast<std::uint32_t>(drops.size());
    neighboursStart.resize(count + 1);
    std::uint32_t found = 0;
    for (std::uint32_t i = 0; i < count; ++i) {
        neighboursStart[i] = found;
        const b2Vec2 at = places[i];
        auto look = [&](std::uint32_t from, std::uint32_t to) {
            if (neighbours.size() < found + (to - from)) neighbours.resize(2 * (found + to - from));
            for (std::uint32_t k = from; k < to; ++k) {
                neighbours[found] = k;
                found += b2DistanceSquared(at, places[k]) < reach * reach;
            }
        };
        const auto [column, row] = cells[i];
        look(i + 1, bucketStart[bucket(cells[i]) + 1]);
        eachRange({column + 1, row}, 1, look);
        eachRange({column - 1, row + 1}, 3, look);
    }
    neighboursStart[count] = found;
}

void Liquid::move(b2Vec2 gravity, float seconds) {
    const float limit = fastest * spacing / usualStep;
    for (Drop& drop : drops) {
        drop.velocity += seconds * gravity;
        float speed = drop.velocity.Length();
        if (speed > limit) drop.velocity *= limit / speed;
        drop.before = drop.at;
        drop.at += seconds * drop.velocity;
    }
    sortIntoCells();
    findNeighbours();
}

void Liquid::weigh() {
    weights.assign(drops.size(), {0, 0});
    for (std::size_t i = 0; i < weights.size(); ++i) {
        const b2Vec2 at = places[i];
        Weight own{0, 0};
        for (std::uint32_t k = neighboursStart[i]; k < neighboursStart[i + 1]; ++k) {
            const std::uint32_t other = neighbours[k];
            const float closeness = std::max(1 - b2Distance(at, places[other]) * (1 / reach), 0.0f);
            const float squared = closeness * closeness, cubed = squared * closeness;
            own.pressure += squared;
            own.nearPressure += cubed;
            weights[other].pressure += squared;
            weights[other].nearPressure += cubed;
        }
        weights[i].pressure += own.pressure;
        weights[i].nearPressure += own.nearPressure;
    }
    for (std::size_t i = 0; i < weights.size(); ++i) {
        float& pressure = weights[i].pressure;
        pressure = stiffness * (pressure - restDensity);
        if (pressure < 0) pressure *= drops[order[i]].isTensile ? pull : 0;
        weights[i].nearPressure *= nearStiffness;
    }
}

void Liquid::pushApart(float seconds) {
    const float share = std::min(seconds / usualStep, 1.0f);
    const float strength = 0.5f * share * share * spacing;
    constexpr int rounds = 3;
    for (int round = 0; round < rounds; ++round) {
        weigh();
        // All of them move at once: pushes that see each other would gather in one direction.
        moves.assign(places.size(), {0, 0});
        for (std::size_t i = 0; i < places.size(); ++i) {
            const b2Vec2 at = places[i];
            const Weight own = weights[i];
            b2Vec2 moved{0, 0};
            for (std::uint32_t k = neighboursStart[i]; k < neighboursStart[i + 1]; ++k) {
                const std::uint32_t other = neighbours[k];
                const b2Vec2 way = places[other] - at;
                const float distance = way.Length();
                const float closeness = 1 - distance * (1 / reach);
                if (closeness <= 0) continue;
                const float push = (own.pressure + weights[other].pressure) * closeness +
                                   (own.nearPressure + weights[other].nearPressure) * closeness * closeness;
                // Drops on the very same spot leave it sideways.
                const b2Vec2 step = distance > 1e-6f ? (strength * push / distance) * way
                                                     : b2Vec2(i % 2 ? strength * push : -strength * push, 0);
                moved -= step;
                moves[other] += step;
            }
            moves[i] += moved;
        }
        for (std::size_t i = 0; i < places.size(); ++i) places[i] += moves[i];
    }
    for (std::size_t i = 0; i < places.size(); ++i) drops[order[i]].at = places[i];
}

void Liquid::settle(float seconds) {
    if (seconds <= 0) return;
    std::vector<b2Vec2>& velocities = moves;
    for (std::size_t i = 0; i < drops.size(); ++i) {
        const Drop& drop = drops[order[i]];
        velocities[i] = (1 / seconds) * (drop.at - drop.before);
    }
    for (std::size_t i = 0; i < drops.size(); ++i) {
        b2Vec2 own = velocities[i];
        for (std::uint32_t k = neighboursStart[i]; k < neighboursStart[i + 1]; ++k) {
            b2Vec2& other = velocities[neighbours[k]];
            const b2Vec2 change = viscosity * (other - own);
            own += change;
            other -= change;
        }
        velocities[i] = own;
    }
    for (std::size_t i = 0; i < drops.size(); ++i) drops[order[i]].velocity = velocities[i];
}

b2AABB Liquid::bounds() const {
    b2AABB box{drops.front().at, drops.front().at};
    for (const Drop& drop : drops) {
        box.lowerBound = b2Min(box.lowerBound, drop.at);
        box.upperBound = b2Max(box.upperBound, drop.at);
    }
    return box;
}

}  // namespace platform
