#include "app/lib/graphics/polygon_mesh.h"

namespace app {

using platform::Mesh;
using platform::Point;

platform::Ref<Mesh> polygonMesh(const lib::Polygon& polygon) {
    const platform::Bounds box = polygon.bbox();
    const Point middle = box.centre();
    const lib::Polygon::Triangles triangles = polygon.triangulateToIndices();
    std::vector<Mesh::Vertex> vertices;
    for (Point p : triangles.vertices)
        vertices.push_back({.x = static_cast<float>(p.x - middle.x),
                            .y = static_cast<float>(p.y - middle.y),
                            .u = static_cast<float>((p.x - box.xMin) / box.width()),
                            .v = static_cast<float>((p.y - box.yMin) / box.height())});
    return platform::make<Mesh>(std::move(vertices), triangles.indices);
}

}  // namespace app
