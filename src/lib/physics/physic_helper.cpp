#include "lib/physics/physic_helper.h"

#include <algorithm>
#include <stdexcept>

#include "platform/physics/physics.h"

namespace lib {

using platform::DisplayObject;
using platform::Point;

bool isOnBody(double x, double y, DisplayObject* body) {
    platform::Group* space = body->parent();
    if (!space) return false;
    Point at = space->contentToLocal({x, y});
    auto nearby = platform::physics().queryRegion(at.x - 1, at.y - 1, at.x + 1, at.y + 1);
    if (std::find(nearby.begin(), nearby.end(), body) == nearby.end()) return false;

    platform::Bounds box = body->contentBounds();
    Point from = space->contentToLocal({box.xMin - 1, box.yMin - 1});
    Point to = space->contentToLocal({box.xMax + 1, box.yMax + 1});
    auto isMetFrom = [&](Point start) {
        auto hits = platform::physics().rayCast(start, at);
        return std::any_of(hits.begin(), hits.end(), [body](const auto& hit) { return hit.object == body; });
    };
    return isMetFrom({from.x, at.y}) && isMetFrom({to.x, at.y}) && isMetFrom({at.x, from.y}) &&
           isMetFrom({at.x, to.y});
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
    if (mass <= 0) throw std::logic_error("GetMassCenter Error! No members ");
    return sum * (1 / mass);
}

}  // namespace lib
