#include "app/ui/scene_build/scripts/links/link.h"

#include "lib/polygon/pairkit.h"

namespace app::parts {

using lib::pairkit::dist;
using lib::pairkit::lerp;
using platform::Point;

namespace {

constexpr double roundingOfLinks = 1e-6;
constexpr double mostLinks = 2000;  // an end that was thrown out of the world may be very far away
constexpr Point rollerSize{50, 50}, cleatSize{96, 20};

}  // namespace

Point Link::along(double way) const {
    return middle + lib::pairkit::rotate(rotation / lib::pairkit::degreesPerRadian, {way, 0});
}

// ---- Ropes ----

Links fittedLinks(Point from, Point to, Point tile, double deltaWidth) {
    const double length = dist(from, to);
    if (!(length > 0 && tile.x > 0)) return {};
    const double whole = std::ceil(length / tile.x - roundingOfLinks);
    const int number = static_cast<int>(std::clamp(whole, 1.0, mostLinks));
    const double slot = length / number, height = tile.y * std::min(slot / tile.x, 1.0);
    Links links;
    for (int i = 0; i < number; ++i)
        links.push_back({.middle = lerp((i + 0.5) / number, from, to),
                         .rotation = lib::pairkit::angle(to - from),
                         .drawn = {slot + deltaWidth, height},
                         .solid = {slot, height},
                         .ropeLength = slot});
    return links;
}

Links clippedLinks(Point from, Point to, Point tile, double deltaWidth) {
    const double length = dist(from, to);
    if (!(length > 0 && tile.x > 0)) return {};
    tile.x = std::max(tile.x, length / mostLinks);
    Links links;
    for (double done = 0; done < length - roundingOfLinks; done += tile.x) {
        const double slot = std::min(tile.x, length - done);
        links.push_back({.middle = lerp((done + slot / 2) / length, from, to),
                         .rotation = lib::pairkit::angle(to - from),
                         .drawn = {(tile.x + deltaWidth) * slot / tile.x, tile.y},
                         .solid = {slot, tile.y},
                         .ropeLength = slot});
    }
    return links;
}

Links ropeLinks(const std::vector<Point>& path, Point tile, double deltaWidth) {
    Links rope;
    for (std::size_t i = 1; i < path.size(); ++i) {
        const Links leg = fittedLinks(path[i - 1], path[i], tile, deltaWidth);
        rope.insert(rope.end(), leg.begin(), leg.end());
    }
    double total = 0;
    for (Link& each : rope) {
        each.lengthToStart = total;
        total += each.ropeLength;
    }
    for (Link& each : rope) each.lengthToEnd = total - each.lengthToStart;
    return rope;
}

// ---- Belts ----

Links beltLinks(const std::vector<Point>& outline, double height, const BeltKind& kind) {
    Links belt;
    double total = 0;
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const Point from = outline[i], to = outline[(i + 1) % outline.size()];
        const double chord = dist(from, to), width = chord + kind.deltaWidth;
        total += width;
        belt.push_back({.middle = lerp(0.5, from, to),
                        .rotation = lib::pairkit::angle(to - from),
                        .drawn = {width, height},
                        .solid = {width, height * kind.solidHeight},
                        .ropeLength = chord - 2 * kind.inset,
                        .overhang = kind.inset,
                        .lengthToStart = total});
    }
    return belt;
}

Links beltRollers(const std::vector<Point>& outline) {
    Links rollers;
    for (std::size_t i = 0; i < outline.size(); ++i)
        rollers.push_back({.middle = outline[(i + 1) % outline.size()],
                           .drawn = rollerSize,
                           .solid = rollerSize,
                           .carrier = i});
    return rollers;
}

Links beltCleats(const Links& belt, const BeltKind& kind) {
    const int interval = kind.interval > 0 ? kind.interval : 2;
    Links cleats;
    for (std::size_t i = interval - 2; i < belt.size(); i += interval) {
        const double rotation = belt[i].rotation + 90 + kind.dAngle;
        const Point inwards = lib::pairkit::rotate(rotation / lib::pairkit::degreesPerRadian, {cleatSize.x / 2, 0});
        cleats.push_back({.middle = belt[i].middle - inwards,
                          .rotation = rotation,
                          .drawn = cleatSize,
                          .solid = cleatSize,
                          .ropeLength = cleatSize.x,
                          .carrier = i});
    }
    return cleats;
}

}  // namespace app::parts
