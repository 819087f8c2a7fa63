/*
 * Copies the outlines of a skeleton's visible bounding boxes and answers hit tests from that copy,
 * in slot order. It has to be updated after each change of pose, and it points to the attachments
 * without owning them.
 */
#include "lib/spare/skeleton_bounds.h"

#include "lib/math/mathlib.h"

namespace lib::skeleton {

void SkeletonBounds::update(const Skeleton& skeleton) {
    shapes.clear();
    box = {};
    std::vector<double> world;
    for (const Slot& slot : skeleton.slots) {
        if (!slot.attachment || slot.attachment->type != AttachmentType::boundingBox || !slot.bone->isActive) continue;
        const auto* attachment = static_cast<const BoundingBoxAttachment*>(slot.attachment);
        attachment->computeWorldVertices(slot, world);
        shapes.push_back({attachment, math::tableToPoints(world)});
        for (const Point corner : shapes.back().polygon) box.add(corner);
    }
}

const BoundingBoxAttachment* SkeletonBounds::containsPoint(Point p) const {
    // The common box spares the test of each polygon for points outside them all.
    if (!box.contains(p)) return nullptr;
    for (const Shape& shape : shapes)
        if (math::isPointInPolygon(shape.polygon, p)) return shape.attachment;
    return nullptr;
}

// Tests edges only, so a segment wholly inside a polygon touches nothing. The modulo joins the
// last corner to the first.
const BoundingBoxAttachment* SkeletonBounds::intersectsSegment(Point a, Point b) const {
    for (const Shape& shape : shapes)
        for (std::size_t i = 0; i < shape.polygon.size(); ++i)
            if (math::doLinesIntersect(a, b, shape.polygon[i], shape.polygon[(i + 1) % shape.polygon.size()]))
                return shape.attachment;
    return nullptr;
}

}  // namespace lib::skeleton
