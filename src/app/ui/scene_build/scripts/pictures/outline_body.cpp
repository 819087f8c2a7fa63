/*
 * Splits an outline into convex pieces once, then makes the body for any scale from copies of
 * them.
 */
#include "app/ui/scene_build/scripts/pictures/outline_body.h"

#include <stdexcept>

#include "app/ui/scene_build/scripts/shapes/geometry.h"

namespace app::parts {

OutlineBody::OutlineBody(const Points& outline) : polygon(outline) {
    if (!polygon.isLegal()) throw std::runtime_error("its outline is none");
    for (const lib::Polygon& piece : polygon.splitConvex()) pieces.push_back(piece.vertices());
}

Form OutlineBody::formAt(double xScale, double yScale) const {
    Form form{pieces};
    // The form holds copies, so the stored pieces stay unscaled for the next call.
    for (Points& piece : form.solids) piece = geometry::mirrored(piece, xScale, yScale);
    return form;
}

}  // namespace app::parts
