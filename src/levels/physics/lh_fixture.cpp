/*
 * Turns the physics entries of a level dictionary into platform fixtures and body types.
 * fixtureWithDictionary() fills one template element with material and filter and copies it for
 * each polygon from polygonsOf(); without polygons it makes a single circle or the box of boxOf().
 * The elements stay in the returned LHFixture and are also appended to the caller's list, behind
 * those already there.
 */
#include "levels/physics/lh_fixture.h"

#include "levels/files/lh_helpers.h"
#include "platform/program/log.h"

namespace levels {

using platform::Fixture;
using platform::Point;

namespace {

constexpr double densityScale = 0.46875 * 0.46875;

std::vector<std::vector<Point>> polygonsOf(const LHDictionary& info, double xScale, double yScale) {
    std::vector<std::vector<Point>> polygons;
    const LHObject* shapes = info.objectForKey("Fixture");
    std::optional<LHArray> entries = shapes ? shapes->arrayValue() : std::nullopt;
    // An absent or empty list is no error: the empty result makes the caller fall back to circle
    // or box.
    if (!entries || !entries->arrayAtIndex(1)) return polygons;
    const bool isMirrored = (xScale > 0) != (yScale > 0);
    for (const LHObject& entry : entries->objects()) {
        std::optional<LHArray> points = entry.arrayValue();
        if (!points) {
            platform::log(
                "ERROR: Please update to SpriteHaven 1.8.1 and resave all your scenes. Body will be created without a "
                "shape.");
            break;
        }
        std::vector<Point>& polygon = polygons.emplace_back(points->points());
        for (Point& p : polygon) p = {p.x * xScale, -p.y * yScale};
        // Turning y over reverses the winding, so the order is reversed back, unless one negative
        // scale has already done so. With scales -1 and 1, (3, 4) becomes (-3, -4), a half turn
        // that keeps the winding.
        if (!isMirrored) std::reverse(polygon.begin(), polygon.end());
    }
    return polygons;
}

std::vector<Point> boxOf(const LHDictionary& info, double xScale, double yScale) {
    const auto corners = lh_quadFromSize(info.floatForKey("LHWidth") * xScale, info.floatForKey("LHHeight") * yScale);
    const Point offset = info.pointForKey("LHShapePositionOffset");
    std::vector<Point> box;
    for (std::size_t i = 0; i < corners.size(); i += 2)
        box.push_back({corners[i] + offset.x * xScale, corners[i + 1] + offset.y * yScale});
    return box;
}

}  // namespace

Fixture materialFromDictionary(const LHDictionary& info) {
    return {.density = info.floatForKey("Density"),
            .friction = info.floatForKey("Friction"),
            .bounce = info.floatForKey("Restitution"),
            .filter = {lh_toInt(info.intForKey("Category")), lh_toInt(info.intForKey("Mask")),
                       lh_toInt(info.intForKey("Group"))}};
}

platform::BodyType bodyTypeFromDictionary(const LHDictionary& info) {
    using platform::BodyType;
    switch (lh_toInt(info.intForKey("Type"))) {
        case 1: return BodyType::kinematic;
        case 2: return BodyType::dynamic;
        case 3: return BodyType::none;
        default: return BodyType::fixed;
    }
}

LHFixture LHFixture::fixtureWithDictionary(const LHDictionary& info, double xScale, double yScale,
                                           std::vector<Fixture>& elements) {
    LHFixture made;
    made.lhFixtureName = info.stringForKey("Name");
    made.lhFixtureID = lh_toInt(info.intForKey("Tag"));

    Fixture element = materialFromDictionary(info);
    // A density of 2 becomes about 0.439 here; materialFromDictionary() itself hands out the
    // unscaled value.
    element.density *= densityScale;
    element.isSensor = info.boolForKey("IsSensor");
    // A mask with all sixteen bits set is narrowed to the lowest bit; other masks pass unchanged.
    if (element.filter.maskBits == 0xFFFF) element.filter.maskBits = 1;

    for (std::vector<Point>& polygon : polygonsOf(info, xScale, yScale)) {
        made.fixtureShape.push_back(element);
        made.fixtureShape.back().polygon = std::move(polygon);
    }
    if (made.fixtureShape.empty()) {
        // A mirrored sprite still needs a positive radius: width 40 at xScale -1.5 gives 30.
        // Height and yScale play no part.
        if (info.boolForKey("IsCircle")) element.radius = info.floatForKey("LHWidth") / 2 * std::abs(xScale);
        else element.polygon = boxOf(info, xScale, yScale);
        made.fixtureShape.push_back(element);
    }
    elements.insert(elements.end(), made.fixtureShape.begin(), made.fixtureShape.end());
    return made;
}

}  // namespace levels
