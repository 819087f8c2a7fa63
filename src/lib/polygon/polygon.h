#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "lib/polygon/pairkit.h"
#include "platform/basics/geometry.h"

namespace lib {

// A simple polygon. Making one never fails: ask isLegal() before using area, centroid or radius. The corners are kept
// in clockwise order on the screen, without repeated ones and without those on a straight line.
class Polygon {
public:
    explicit Polygon(const std::vector<Point>& points);

    bool isLegal() const { return !lackOfPointsToBuildPolygon && !selfIntersecting; }
    bool lackOfPointsToBuildPolygon = false;
    bool selfIntersecting = false;

    const std::vector<Point>& vertices() const { return corners; }
    double area() const { return surface; }
    Point centroid() const { return centre; }
    double radius() const { return reach; }  // largest distance of a corner from the centroid
    platform::Bounds bbox() const;
    bool isConvex() const;

    void move(double dx, double dy);
    void rotate(double radians, std::optional<Point> about = {});  // about the centroid
    void scale(double factor, std::optional<Point> about = {});

    bool contains(double x, double y) const;
    // Where the line through `from` meets the outline: from + t * direction, one t at most for each edge.
    std::vector<double> intersectionsWithRay(Point from, Point direction) const;
    std::optional<double> intersectsRay(Point from, Point direction) const;  // the smallest t

    // These three throw when no ear is found. A legal polygon has one, unless its outline touches itself.
    std::vector<Polygon> triangulate() const;
    struct Triangles {
        std::vector<std::uint16_t> indices;  // count up from 0 plus the offset: triangles share no corners
        std::vector<Point> vertices;
    };
    Triangles triangulateToIndices(int offset = 0) const;
    std::vector<Polygon> splitConvex() const;
    std::optional<Polygon> mergedWith(const Polygon& other) const;  // along an edge that both have

    std::vector<double> totable() const;  // x1, y1, x2, y2, ...
    std::vector<double> totable_reverse() const;

private:
    void measure();
    template <class Function>
    void clipEars(Function emit) const;

    std::vector<Point> corners;
    double surface = 0, reach = 0;
    Point centre;
};

}  // namespace lib
