/*
 * Makes meshes of brush stamps from lists of points, among them dashed and solid contours around
 * pictures. The contour functions get an outline, close it, fill it up with points at the given
 * spacing and pass it on; all of them end in stamp(), which lays one square on each point and lets
 * the brush fill the mesh. Here the caller's spacing decides how close stamps lie, not the brush's
 * own.
 */
#include "app/lib/graphics/canvas_utility.h"

#include "lib/collections/helper.h"
#include "lib/graphics/path_outline.h"
#include "lib/graphics/poly.h"
#include "lib/utils/util.h"

namespace app::canvas_utility {

using platform::Mesh;
using platform::Point;
using platform::Ref;

namespace {

// In degrees. Along the stroke it is the direction from 1, 0 to the next step's end.
double turnOf(const Points& points, std::size_t i, const BaseBrush& brush) {
    if (brush.trackDirection && points.size() > 1) {
        // The last point has no next one and takes the step that leads to it: of three points, the
        // third is turned like the second.
        const std::size_t from = i + 1 < points.size() ? i : i - 1;
        return lib::angleOf({1, 0}, points[from + 1] - points[from]);
    }
    // Following the stroke goes before chance. A single point has no direction, so a brush that
    // follows the stroke leaves it unturned.
    if (!brush.trackDirection && brush.randomDirection)
        return lib::randomBetween(-180, 180) + 0.1 * lib::randomBetween(0, 10);
    return 0;
}

Points closed(Points line) {
    // The first point again at the end, so that the gap between last and first is filled too: A,
    // B, C becomes A, B, C, A. An empty line has no front() to repeat.
    if (!line.empty()) line.push_back(line.front());
    return line;
}

Points aroundPicture(const std::string& path, double coarseness, double scale) {
    return closed(lib::Poly::genOutlineByImage(path, coarseness, scale).points);
}

}  // namespace

Stamps stamp(const Points& points, const BaseBrush& brush) {
    if (points.empty()) return {};
    const double half = brush.size / 2;
    const Point corners[]{{-half, -half}, {-half, half}, {half, -half}, {half, half}};
    // Points past the limit get no stamp. Indices have 16 bits and a stamp takes four vertices, so
    // mostStamps must not exceed 65536 / 4 = 16384.
    const std::size_t count = std::min(points.size(), mostStamps);
    const bool isTurned = brush.trackDirection || brush.randomDirection;

    platform::Bounds box;
    for (std::size_t i = 0; i < count; ++i) box.add(points[i]);
    // Vertices are laid around this point, so whoever places the mesh needs it to find the
    // stroke's position again. The box holds the points alone, not the width of the stamps.
    const Point middle = box.centre();
    std::vector<Mesh::Vertex> vertices;
    std::vector<std::uint16_t> triangles;
    vertices.reserve(4 * count);
    triangles.reserve(6 * count);
    for (std::size_t i = 0; i < count; ++i) {
        const double turn = isTurned ? turnOf(points, i, brush) : 0;
        const auto first = static_cast<std::uint16_t>(4 * i);
        for (int k = 0; k < 4; ++k) {
            const Point p = points[i] - middle + (turn == 0 ? corners[k] : lib::rotateTo(corners[k], turn));
            // k counts upper left, lower left, upper right, lower right, so k / 2 gives the column
            // and k % 2 the row of the picture: corner 2 has u 1 and v 0.
            vertices.push_back({.x = static_cast<float>(p.x), .y = static_cast<float>(p.y),
                                .u = static_cast<float>(k / 2), .v = static_cast<float>(k % 2)});
        }
        for (int corner : {0, 1, 2, 1, 2, 3}) triangles.push_back(static_cast<std::uint16_t>(first + corner));
    }
    Stamps stamps{platform::make<Mesh>(std::move(vertices), std::move(triangles)), middle};
    brush.apply(*stamps.mesh);
    // apply() leaves alpha to the maker of the mesh.
    if (brush.alphaChange) stamps.mesh->setAlpha(brush.alphaValue);
    return stamps;
}

Ref<Mesh> createMeshFromPoints(const Points& points, const BaseBrush& brush, platform::Group* group) {
    Ref<Mesh> mesh = stamp(points, brush).mesh;
    // There is no mesh for an empty list, so nothing is inserted and the caller gets an empty
    // reference.
    if (group && mesh) group->insert(mesh);
    return mesh;
}

Ref<Mesh> createDottedMesh(const Points& points, double spacing, const BaseBrush& brush) {
    const Points all = lib::util::linearInterpolation(points, spacing);
    // A spacing of 2 gives 2: of every 16 points, 0 to 8 are stamped, a dash 16 long before a gap
    // of 16. The lower limit of 1 keeps the remainder below from dividing by 0 when the spacing is
    // large.
    const auto quarter = static_cast<std::size_t>(std::max(std::lround(4 / spacing), 1L));  // of a dash
    Points dashes;
    for (std::size_t i = 0; i < all.size(); ++i)
        if (i % (8 * quarter) <= 4 * quarter) dashes.push_back(all[i]);
    return createMeshFromPoints(dashes, brush);
}

Ref<Mesh> createContourMesh(const Points& points, double spacing, const BaseBrush& brush) {
    return createMeshFromPoints(lib::util::linearInterpolation(points, spacing), brush);
}

const BaseBrush& defaultDottedLineBrush() {
    static const BaseBrush brush = [] {
        BaseBrush made;
        made.loadPreset(brushPreset("brushContour"));
        made.setColor("#66666666");
        // Colour and size come after the row, which would bring back its own size of 60.
        made.setSize(4);
        return made;
    }();
    return brush;
}

Ref<Mesh> createDottedContourByImage(const std::string& path, double coarseness, double spacing,
                                     const BaseBrush& brush, double scale) {
    return createDottedMesh(aroundPicture(path, coarseness, scale), spacing, brush);
}

Ref<Mesh> createContourByImage(const std::string& path, double coarseness, double spacing, const BaseBrush& brush,
                               double scale) {
    return createContourMesh(aroundPicture(path, coarseness, scale), spacing, brush);
}

Ref<Mesh> createDottedContourByPSD(const std::string& pathFile, double spacing, const BaseBrush& brush, double scale) {
    return createDottedMesh(closed(lib::genOutlineByPSD(pathFile, scale)), spacing, brush);
}

Ref<Mesh> createContourByPSD(const std::string& pathFile, double spacing, const BaseBrush& brush, double scale) {
    return createContourMesh(closed(lib::genOutlineByPSD(pathFile, scale)), spacing, brush);
}

}  // namespace app::canvas_utility
