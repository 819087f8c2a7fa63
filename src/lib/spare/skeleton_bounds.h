#pragma once

#include <vector>

#include "lib/skeleton/skeleton.h"

namespace lib::skeleton {

// Where a pose can be touched: the bounding-box attachments that its slots show.
class SkeletonBounds {
public:
    struct Shape {
        const BoundingBoxAttachment* attachment;
        std::vector<Point> polygon;  // in the skeleton's coordinates
    };

    void update(const Skeleton& skeleton);
    const std::vector<Shape>& getShapes() const { return shapes; }
    const platform::Bounds& getBox() const { return box; }              // around all of them
    const BoundingBoxAttachment* containsPoint(Point p) const;          // the first that holds it, or nullptr
    const BoundingBoxAttachment* intersectsSegment(Point a, Point b) const;  // likewise

private:
    std::vector<Shape> shapes;
    platform::Bounds box;
};

}  // namespace lib::skeleton
