#include "app/ui/scene_build/scripts/shapes/rounded_cone.h"

#include "app/ui/scene_build/scripts/shapes/common.h"
#include "app/ui/scene_build/scripts/shapes/geometry.h"
#include "app/ui/scene_build/scripts/shapes/shapes.h"
#include "lib/polygon/pairkit.h"

namespace app::parts {

using lib::pairkit::dist;
using platform::Json;
using platform::Point;

RoundedCone::RoundedCone(Ends ends)
    : Beam(ends == Ends::round ? shapes::roundedCone : shapes::trapezoid), ends(ends) {}

// ---- Corners: left top, right top, right bottom, left bottom ----

Points RoundedCone::cornersAt(const ShapeSize& size) const {
    const double x = size.width / 2, y = size.height / 2;
    return {{-x, -y * rab.left}, {x, -y * rab.right}, {x, y * rab.right}, {-x, y * rab.left}};
}

Points RoundedCone::getPoints() const {
    Points points = cornersAt({nominal.x, nominal.y});
    for (Point& p : points) p = localToContent(p);
    if (isMirrored()) points = {points[1], points[0], points[3], points[2]};
    if (yScale() < 0) points = {points[3], points[2], points[1], points[0]};
    return points;
}

void RoundedCone::setHeights(double leftHeight, double rightHeight) {
    if (isMirrored()) std::swap(leftHeight, rightHeight);
    const double highest = std::max({leftHeight, rightHeight, 1e-6});
    rab.left = std::clamp(leftHeight / highest, 0.01, 1.0);
    rab.right = std::clamp(rightHeight / highest, 0.01, 1.0);
    if (tiling) calcViewWH();
}

bool RoundedCone::checkEdit(const Points& points) const {
    Points at = points;
    for (Point& p : at) p = parent()->contentToLocal(p);
    const double leftHeight = dist(at[0], at[3]), rightHeight = dist(at[1], at[2]);
    const double width = dist((at[0] + at[3]) * 0.5, (at[1] + at[2]) * 0.5);
    constexpr double least = 32, most = 2048, rounding = 1e-6;
    for (double length : {leftHeight, rightHeight, width})
        if (length < least - rounding || length > most + rounding) return true;
    // One disc must not hold the other.
    return ends == Ends::round && width <= std::max(leftHeight, rightHeight) + rounding;
}

void RoundedCone::editCorners(double sx, double sy, double dx, double dy, const Points& points) {
    updateEditView(sx, sy, dx, dy);
    setHeights(dist(points[0], points[3]), dist(points[1], points[2]));
}

// ---- Shape ----

void RoundedCone::setShaderParams(platform::Effect& effect) { effect.set("rab", {rab.left, rab.right}); }

Form RoundedCone::onCreateFixtures(const ShapeSize& size) const {
    if (ends == Ends::flat) return {{cornersAt(size)}};
    return shapes::coneForm(size, size.height * rab.left, size.height * rab.right);
}

bool RoundedCone::isOnShape(Point p, const ShapeSize& size) const {
    if (ends == Ends::round) return shapes::isOnCone(p, size, size.height * rab.left, size.height * rab.right);
    const Points at = cornersAt(size);
    return common::pointInTriangle(p, at[0], at[1], at[3]) || common::pointInTriangle(p, at[1], at[2], at[3]);
}

// ---- Records tell the corners on the machine, unturned and as they are seen ----

Points RoundedCone::cornersOfRecord() const {
    const Points at = cornersAt(shapeSize());
    return isMirrored() ? geometry::mirrored({at[1], at[0], at[3], at[2]}, -1, 1) : at;
}

PartRecord RoundedCone::toData() const {
    PartRecord record = Beam::toData();
    Json& other = record.more["other"] = Json::array();
    for (Point p : cornersOfRecord()) other.push_back({p.x, p.y});
    return record;
}

void RoundedCone::fromData(const PartRecord& record) {
    Beam::fromData(record);
    const Json* other = record.find("other");
    if (!other || !other->is_array() || other->size() < 4) return;
    Points at = cornersOfRecord();
    for (std::size_t i = 0; i < 4; ++i) {  // a pair without two numbers leaves its corner where it is
        const Json& pair = (*other)[i];
        const PartParams corner(pair.is_array() && pair.size() > 1 ? Json{{"x", pair[0]}, {"y", pair[1]}} : pair);
        if (corner.has("x") && corner.has("y")) at[i].y = corner.number("y", at[i].y);
    }
    setHeights(std::abs(at[3].y - at[0].y), std::abs(at[2].y - at[1].y));
}

}  // namespace app::parts
