#include "app/ui/scene_build/scripts/shapes/triangle.h"

#include "app/ui/scene_build/scripts/shapes/common.h"
#include "app/ui/scene_build/scripts/shapes/geometry.h"
#include "app/ui/scene_build/scripts/shapes/shapes.h"

namespace app::parts {

using platform::Json;
using platform::Point;

namespace {

constexpr const char* names[] = {"a", "b", "c"};

// Three corners in one line still make a thin plate.
Points thickened(const Points& triangle) {
    constexpr double thinnest = 4;
    std::size_t from = 0;
    auto edge = [&](std::size_t i) { return triangle[(i + 1) % 3] - triangle[i]; };
    for (std::size_t i = 1; i < 3; ++i)
        if (std::hypot(edge(i).x, edge(i).y) > std::hypot(edge(from).x, edge(from).y)) from = i;
    const double length = std::hypot(edge(from).x, edge(from).y);
    if (2 * std::abs(geometry::area(triangle)) >= thinnest * length || length < 1e-6) return triangle;
    const Point side = Point{-edge(from).y, edge(from).x} * (thinnest / 2 / length);
    const Point a = triangle[from], b = triangle[(from + 1) % 3];
    return {a + side, b + side, b - side, a - side};
}

}  // namespace

Triangle::Triangle(Kind kind)
    : Beam(kind == Kind::free ? shapes::triangle : shapes::isoscelesTriangle), kind(kind),
      uniformPoints{{-1, 1}, {kind == Kind::free ? -1.0 : 0.0, -1}, {1, 1}} {}

Points Triangle::cornersAt(const ShapeSize& size) const {
    return geometry::mirrored(uniformPoints, size.width / 2, size.height / 2);
}

void Triangle::setCorners(const Points& ownPoints) {
    for (std::size_t i = 0; i < 3; ++i)
        uniformPoints[i] = {std::clamp(2 * ownPoints[i].x / nominal.x, -1.0, 1.0),
                            std::clamp(2 * ownPoints[i].y / nominal.y, -1.0, 1.0)};
    if (tiling) calcViewWH();
}

Points Triangle::getPoints() const {
    Points points = cornersAt({nominal.x, nominal.y});
    for (Point& p : points) p = localToContent(p);
    return points;
}

void Triangle::editCorners(double sx, double sy, double dx, double dy, const Points& points) {
    updateEditView(sx, sy, dx, dy);
    Points own = points;
    for (Point& p : own) p = contentToLocal(p);
    setCorners(own);
}

void Triangle::setShaderParams(platform::Effect& effect) {
    effect.set("trianglePoint", {uniformPoints[0].x, uniformPoints[0].y, uniformPoints[1].x, uniformPoints[1].y});
    effect.set("outlineWidth", {uniformPoints[2].x, uniformPoints[2].y, tiling ? tiling->width : 3});
}

Form Triangle::onCreateFixtures(const ShapeSize& size) const { return {{thickened(cornersAt(size))}}; }

bool Triangle::isOnShape(Point p, const ShapeSize& size) const {
    const Points at = cornersAt(size);
    return common::pointInTriangle(p, at[0], at[1], at[2]);
}

Point Triangle::centreAt(const ShapeSize& size) const {
    const Points at = cornersAt(size);
    return (at[0] + at[1] + at[2]) * (1 / 3.0);
}

PartRecord Triangle::toData() const {
    PartRecord record = Beam::toData();
    const Points at = cornersAt({nominal.x, nominal.y});
    Json& other = record.more["other"] = Json::object();
    for (std::size_t i = 0; i < 3; ++i) other[names[i]] = {{"x", at[i].x}, {"y", at[i].y}};
    return record;
}

void Triangle::fromData(const PartRecord& record) {
    Beam::fromData(record);
    const Json* other = record.find("other");
    if (kind != Kind::free || !other || !other->is_object()) return;
    Points own{{-100, 0}, {100, 0}, {0, 100}};  // what stands for a missing number
    for (std::size_t i = 0; i < 3; ++i) {
        const PartParams corner(other->value(names[i], Json()));
        own[i] = {corner.number("x", own[i].x), corner.number("y", own[i].y)};
    }
    setCorners(own);
}

}  // namespace app::parts
