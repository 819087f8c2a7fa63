#pragma once

#include "app/ui/scene_build/scripts/shapes/beam.h"
#include "lib/polygon/polygon.h"

namespace app::parts {

// The body of a part that has any outline at all: cut out by hand, or taken from a picture.
class OutlineBody {
public:
    explicit OutlineBody(const Points& outline);  // around 0, 0; throws for one that can't be filled

    Form formAt(double xScale, double yScale) const;
    bool contains(platform::Point p) const { return polygon.contains(p.x, p.y); }
    const lib::Polygon polygon;

private:
    std::vector<Points> pieces;  // convex
};

}  // namespace app::parts
