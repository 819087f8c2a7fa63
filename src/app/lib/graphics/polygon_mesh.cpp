#include "app/lib/graphics/polygon_mesh.h"

#include "lib/collections/helper.h"

namespace app {

using platform::Bounds;
using platform::Mesh;
using platform::Point;

namespace {

class MeshOfSize : public Mesh {
public:
    MeshOfSize(std::vector<Vertex> vertices, std::vector<std::uint16_t> indices, const Bounds& box)
        : Mesh(std::move(vertices), std::move(indices)), box(box) {}

private:
    Bounds measure() const override { return box; }
    Bounds box;
};

Mesh::Vertex vertexAt(Point p, const Bounds& box, float alpha = 1) {
    const Point middle = box.centre();
    return {.x = static_cast<float>(p.x - middle.x),
            .y = static_cast<float>(p.y - middle.y),
            .u = static_cast<float>((p.x - box.xMin) / box.width()),
            .v = static_cast<float>((p.y - box.yMin) / box.height()),
            .a = alpha};
}

}  // namespace

platform::Ref<Mesh> polygonMesh(const lib::Polygon& polygon) {
    constexpr double softness = 1.5;
    const Bounds box = polygon.bbox();
    lib::Polygon::Triangles triangles = polygon.triangulateToIndices();
    std::vector<Mesh::Vertex> vertices;
    for (Point p : triangles.vertices) vertices.push_back(vertexAt(p, box));

    const std::vector<Point>& corners = polygon.vertices();
    const std::size_t count = corners.size();
    auto outwards = [&](std::size_t i) {
        const Point from = corners[i % count], to = corners[(i + 1) % count], way = to - from;
        return Point{way.y, -way.x} * (softness / std::max(lib::lengthOf(from, to), 1e-6));
    };
    auto add = [&](std::initializer_list<Mesh::Vertex> strip) {  // triangles that share a side with the next one
        const std::size_t first = vertices.size();
        vertices.insert(vertices.end(), strip);
        for (std::size_t i = first; i + 2 < vertices.size(); ++i)
            for (std::size_t k : {i, i + 1, i + 2}) triangles.indices.push_back(static_cast<std::uint16_t>(k));
    };
    for (std::size_t i = 0; i < count; ++i) {
        const Point from = corners[i], to = corners[(i + 1) % count], side = outwards(i), next = outwards(i + 1);
        add({vertexAt(from, box), vertexAt(from + side, box, 0), vertexAt(to, box), vertexAt(to + side, box, 0),
             vertexAt(to + next, box, 0)});
    }
    const Point middle = box.centre();
    return platform::make<MeshOfSize>(std::move(vertices), std::move(triangles.indices),
                                      Bounds{box.xMin - middle.x, box.yMin - middle.y, box.xMax - middle.x,
                                             box.yMax - middle.y, false});
}

}  // namespace app
