/*
 * Cuts an outline into triangles and copies the template fixture for each, replacing only its
 * polygon; an ellipse is first turned into such an outline.
 */
#include "lib/spare/shape_helper.h"

#include <numbers>

#include "lib/polygon/polygon.h"

namespace lib::shape_helper {

using platform::Fixture;

std::vector<Fixture> triangulate(const std::vector<platform::Point>& vertices, const Fixture& fixtureTemplate) {
    std::vector<Fixture> fixtures;
    const Polygon outline(vertices);
    if (!outline.isLegal()) return fixtures;
    for (const Polygon& triangle : outline.triangulate())
        fixtures.emplace_back(fixtureTemplate).polygon = triangle.vertices();
    return fixtures;
}

std::vector<Fixture> newEllipse(double x, double y, double width, double height, const EllipseOptions& options) {
    std::vector<platform::Point> corners;
    // Keeps the loop from running forever on a step of 0 or less. The default 0.5 gives 13
    // corners, from 0 to 6.0.
    constexpr double least = 0.01;
    for (double turn = 0; turn <= 2 * std::numbers::pi; turn += std::max(options.intensity, least))
        corners.push_back({x + width / 2 * std::cos(turn), y - height / 2 * std::sin(turn)});
    return triangulate(corners, options.physic);
}

}  // namespace lib::shape_helper
