/*
 * Fills a polygon with triangles and lays a strip along its outline that fades from opaque to
 * clear, which makes the edge smooth. polygonMesh() puts the outer vertices of the strip on the
 * outline itself and notes for each the direction it has to move in. SoftMesh::paint() moves them
 * just before drawing, because the size of a pixel in units comes from the painter. The strip's
 * vertices must stay last in the list, as paint() finds them by counting back from its end.
 */
#include "app/lib/graphics/polygon_mesh.h"

#include "lib/collections/helper.h"
#include "platform/drawing/painter.h"

namespace app {

using platform::Bounds;
using platform::Mesh;
using platform::Point;

namespace {

// Around the triangles lies a rim, one pixel wide on the screen. It is spread out while it is drawn.
class SoftMesh : public Mesh {
public:
    SoftMesh(std::vector<Vertex> vertices, std::vector<std::uint16_t> indices, std::vector<Point> outwards)
        : Mesh(std::move(vertices), std::move(indices)), outwards(std::move(outwards)) {}
    void paint(platform::Painter& painter) override {
        // At 2 pixels a unit the rim is 0.5 units wide; the lower bound keeps the division finite
        // at a scale of 0.
        const double rim = 1 / std::max(painter.pixelsPerUnit(), 1e-6);
        // A copy, so that the shifts of one frame don't add to those of the one before.
        std::vector<Vertex> spread = vertices();
        const std::size_t first = spread.size() - outwards.size();
        for (std::size_t i = 0; i < outwards.size(); ++i) {
            Vertex& each = spread[first + i];
            const Point way = outwards[i] * rim;
            each.x += static_cast<float>(way.x);
            each.y += static_cast<float>(way.y);
            // The texture coordinates move at the same rate, so the picture runs on into the rim
            // without being stretched.
            each.u += static_cast<float>(way.x / width());
            each.v += static_cast<float>(way.y / height());
        }
        painter.triangles(spread, indices(), fill());
    }

private:
    std::vector<Point> outwards;  // of the last vertices: those of the rim
};

}  // namespace

platform::Ref<Mesh> polygonMesh(const lib::Polygon& polygon) {
    const Bounds box = polygon.bbox();
    const Point middle = box.centre();
    lib::Polygon::Triangles triangles = polygon.triangulateToIndices();
    std::vector<Mesh::Vertex> vertices;
    auto add = [&](Point p, float alpha) {
        vertices.push_back({.x = static_cast<float>(p.x - middle.x),
                            .y = static_cast<float>(p.y - middle.y),
                            .u = static_cast<float>((p.x - box.xMin) / box.width()),
                            .v = static_cast<float>((p.y - box.yMin) / box.height()),
                            .a = alpha});
    };
    for (Point p : triangles.vertices) add(p, 1);

    const std::vector<Point>& corners = polygon.vertices();
    const std::size_t count = corners.size();
    auto normal = [&](std::size_t i) {
        const Point from = corners[i % count], way = corners[(i + 1) % count] - from;
        // For corners in the order (0, 0), (10, 0), (10, 10), (0, 10) the first side gives (0,
        // -1), away from the inside.
        return Point{way.y, -way.x} * (1 / std::max(lib::lengthOf({}, way), 1e-6));
    };
    std::vector<Point> outwards;
    for (std::size_t i = 0; i < count; ++i) {
        const Point from = corners[i], to = corners[(i + 1) % count], side = normal(i);
        const std::size_t first = vertices.size();
        // Two vertices at each end of the side make the strip; the fifth follows the next side's
        // normal and closes the wedge at the corner. The opaque ones get no direction and stay on
        // the outline.
        add(from, 1);
        add(from, 0);
        add(to, 1);
        add(to, 0);
        add(to, 0);
        outwards.insert(outwards.end(), {{}, side, {}, side, normal(i + 1)});
        // Three overlapping triples, 0 1 2, 1 2 3 and 2 3 4: two triangles for the strip and one
        // for the wedge.
        for (std::size_t k = first; k < first + 3; ++k)
            for (std::size_t corner : {k, k + 1, k + 2})
                triangles.indices.push_back(static_cast<std::uint16_t>(corner));
    }
    return platform::make<SoftMesh>(std::move(vertices), std::move(triangles.indices), std::move(outwards));
}

}  // namespace app
