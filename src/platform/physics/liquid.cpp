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

std::size_t Liquid::bucket(int column, int row) const {
    auto hash = static_cast<std::uint32_t>(column) * 73856093u ^ static_cast<std::uint32_t>(row) * 19349663u;
    return hash & (bucketStart.size() - 2);
}

void Liquid::sortIntoCells() {
    std::size_t buckets = 64;
    while (buckets < drops.size()) buckets *= 2;
    bucketStart.assign(buckets + 1, 0);
    for (Drop& drop : drops) {
        drop.column = cell(drop.at.x);
        drop.row = cell(drop.at.y);
        ++bucketStart[bucket(drop.column, drop.row)];
    }
    for (std::size_t i = 1; i <= buckets; ++i) bucketStart[i] += bucketStart[i - 1];
    sorted.resize(drops.size());
    for (std::uint32_t i = 0; i < drops.size(); ++i) sorted[--bucketStart[bucket(drops[i].column, drops[i].row)]] = i;
}

void Liquid::findPairs() {
    pairs.clear();
    for (std::uint32_t i = 0; i < drops.size(); ++i) {
        const Drop& drop = drops[i];
        for (int row = drop.row - 1; row <= drop.row + 1; ++row) {
            for (int column = drop.column - 1; column <= drop.column + 1; ++column) {
                std::size_t from = bucket(column, row);
                for (std::uint32_t k = bucketStart[from]; k < bucketStart[from + 1]; ++k) {
                    const Drop& other = drops[sorted[k]];
                    if (sorted[k] <= i || other.column != column || other.row != row) continue;
                    if (b2DistanceSquared(drop.at, other.at) < reach * reach) pairs.push_back({i, sorted[k]});
                }
            }
        }
    }
}

void Liquid::renumberPairs(const std::vector<std::uint32_t>& places) {
    for (Pair& pair : pairs) pair = {places[pair.first], places[pair.second]};
    std::erase_if(pairs, [](const Pair& pair) { return pair.first == noPlace || pair.second == noPlace; });
}

void Liquid::move(b2Vec2 gravity, float seconds) {
    for (const Pair& pair : pairs) {
        Drop &a = drops[pair.first], &b = drops[pair.second];
        b2Vec2 change = viscosity * (b.velocity - a.velocity);
        a.velocity += change;
        b.velocity -= change;
    }
    float limit = fastest * spacing / usualStep;
    for (Drop& drop : drops) {
        drop.velocity += seconds * gravity;
        float speed = drop.velocity.Length();
        if (speed > limit) drop.velocity *= limit / speed;
        drop.before = drop.at;
        drop.at += seconds * drop.velocity;
    }
    sortIntoCells();
    findPairs();
}

void Liquid::pushApart(float seconds) {
    float share = std::min(seconds / usualStep, 1.0f);
    share *= share * spacing;
    for (Drop& drop : drops) drop.density = drop.nearDensity = 0;
    for (const Pair& pair : pairs) {
        Drop &a = drops[pair.first], &b = drops[pair.second];
        float closeness = std::max(1 - b2Distance(a.at, b.at) / reach, 0.0f);
        float squared = closeness * closeness;
        a.density += squared;
        b.density += squared;
        a.nearDensity += squared * closeness;
        b.nearDensity += squared * closeness;
    }
    for (Drop& drop : drops) {
        drop.pressure = stiffness * (drop.density - restDensity);
        if (drop.pressure < 0) drop.pressure *= drop.isTensile ? pull : 0;
    }
    for (const Pair& pair : pairs) {
        Drop &a = drops[pair.first], &b = drops[pair.second];
        b2Vec2 way = b.at - a.at;
        float distance = way.Length();
        float closeness = 1 - distance / reach;
        if (closeness <= 0) continue;
        // Drops on the very same spot leave it sideways.
        b2Vec2 direction = distance > 1e-6f ? (1 / distance) * way : b2Vec2(pair.first % 2 ? 1.0f : -1.0f, 0);
        float push = (a.pressure + b.pressure) * closeness +
                     nearStiffness * (a.nearDensity + b.nearDensity) * closeness * closeness;
        b2Vec2 step = 0.5f * share * push * direction;
        a.at -= step;
        b.at += step;
    }
}

void Liquid::settle(float seconds) {
    if (seconds <= 0) return;
    for (Drop& drop : drops) drop.velocity = (1 / seconds) * (drop.at - drop.before);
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
