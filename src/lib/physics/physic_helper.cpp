/*
 * Finds the bodies at a point and the common centre of mass of several bodies. The point tests
 * work in two stages: a small region query gathers candidates, then four rays decide for each one.
 * Both stages expect the point in the coordinates of the body's parent, so isOnBody converts its
 * content point first, while queryRegion takes its point as it is.
 */
#include "lib/physics/physic_helper.h"

#include <algorithm>
#include <stdexcept>

#include "platform/physics/physics.h"

namespace lib {

using platform::DisplayObject;
using platform::Point;

namespace {

std::vector<DisplayObject*> bodiesNear(Point at) {
    return platform::physics().queryRegion(at.x - 1, at.y - 1, at.x + 1, at.y + 1);
}

bool isMetFromAllSides(Point at, DisplayObject* body) {
    platform::Group* space = body->parent();
    if (!space) return false;
    constexpr double clear = 16;  // bodies may be larger than their pictures, and a ray doesn't meet one it begins in
    const platform::Bounds seen = body->contentBounds();
    platform::Bounds box;
    box.add(space->contentToLocal({seen.xMin, seen.yMin}));
    box.add(space->contentToLocal({seen.xMax, seen.yMax}));
    // The body need not be the first thing that the ray meets: the hits are searched for it, so
    // others in front don't hide it.
    auto isMetFrom = [&](Point start) {
        auto hits = platform::physics().rayCast(start, at);
        return std::any_of(hits.begin(), hits.end(), [body](const auto& hit) { return hit.object == body; });
    };
    return isMetFrom({box.xMin - clear, at.y}) && isMetFrom({box.xMax + clear, at.y}) &&
           isMetFrom({at.x, box.yMin - clear}) && isMetFrom({at.x, box.yMax + clear});
}

}  // namespace

bool isOnBody(double x, double y, DisplayObject* body) {
    // The parent supplies the coordinates for the conversion, so a body without one counts as not
    // touched.
    if (!body->parent()) return false;
    const Point at = body->parent()->contentToLocal({x, y});
    const auto nearby = bodiesNear(at);
    return std::find(nearby.begin(), nearby.end(), body) != nearby.end() && isMetFromAllSides(at, body);
}

std::vector<DisplayObject*> queryRegion(double x, double y) {
    std::vector<DisplayObject*> found = bodiesNear({x, y});
    std::erase_if(found, [&](DisplayObject* body) { return !isMetFromAllSides({x, y}, body); });
    return found;
}

platform::Point getMassCenter(const std::vector<DisplayObject*>& bodies) {
    double mass = 0;
    Point sum;
    for (const DisplayObject* object : bodies) {
        const platform::Body* body = object->body();
        if (!body) continue;
        mass += body->mass();
        sum = sum + body->massCentre() * body->mass();
    }
    // Guards the division below: an empty list, objects without a body and a total mass of 0 all
    // end here. Otherwise the result is the weighted mean: mass 1 at x = 0 and mass 3 at x = 4
    // give 12 / 4 = 3.
    if (mass <= 0) throw std::logic_error("GetMassCenter Error! No members ");
    return sum * (1 / mass);
}

}  // namespace lib
