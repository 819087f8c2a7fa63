#include "app/model/loader/godot/physic_properties.h"

#include "lib/math/mathlib.h"

namespace app {

using platform::BodyType;
using platform::Fixture;
using platform::Json;
using platform::Point;

namespace {

using Polygons = std::vector<std::vector<Point>>;

std::vector<Point> pointsOf(const Json& flat) { return lib::math::tableToPoints(flat.get<std::vector<double>>()); }

Polygons trianglesOf(const Json& record) {
    std::vector<Point> vertices = pointsOf(record["vertices"]);
    std::vector<std::size_t> indices = record.at("indices").get<std::vector<std::size_t>>();
    Polygons triangles;
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
        triangles.push_back({vertices.at(indices[i]), vertices.at(indices[i + 1]), vertices.at(indices[i + 2])});
    return triangles;
}

PhysicProperties::FixtureRecord fixtureOf(const Json& record) {
    PhysicProperties::FixtureRecord read;
    Fixture& fixture = read.fixture;
    fixture.density = record.value("density", 1.0);
    fixture.friction = record.value("friction", 0.0);
    fixture.bounce = record.value("bounce", 0.0);
    fixture.isSensor = record.value("is_sensor", false);
    fixture.filter = {record.value("category", 1), record.value("mask", 0xFFFF), record.value("group_index", 0)};
    if (record.contains("vertices")) {
        read.triangles = trianglesOf(record);
    } else if (record.contains("polygons")) {
        for (const Json& polygon : record["polygons"]) read.polygons.push_back(pointsOf(polygon));
    } else if (record.contains("box")) {
        const Json& box = record["box"];
        fixture.box = {box.value("x", 0.0), box.value("y", 0.0), box.value("halfWidth", 0.0),
                       box.value("halfHeight", 0.0), box.value("angle", 0.0)};
    } else if (record.contains("radius")) {
        fixture.radius = record["radius"];
        read.radiusInset = 1;
    } else if (record.contains("chain")) {
        fixture.chain = pointsOf(record["chain"]);
    }
    return read;
}

Point scaled(Point p, double xScale, double yScale) { return {p.x * xScale, p.y * yScale}; }

bool hasShape(const Fixture& fixture) { return fixture.box || fixture.radius || !fixture.chain.empty(); }

Fixture scaledShape(const PhysicProperties::FixtureRecord& record, double xScale, double yScale) {
    Fixture fixture = record.fixture;
    if (fixture.box) {
        Fixture::Box& box = *fixture.box;
        box = {box.x * xScale, box.y * yScale, box.halfWidth * std::abs(xScale), box.halfHeight * std::abs(yScale),
               box.angle};
    }
    if (fixture.radius) fixture.radius = std::max(*fixture.radius * std::abs(xScale) - record.radiusInset, 0.5);
    for (Point& p : fixture.chain) p = scaled(p, xScale, yScale);
    return fixture;
}

bool isWithin(const Fixture& fixture, Point p) {
    constexpr double rounding = 1e-6;  // what lies on the edge lies within, wherever the two are
    if (fixture.radius) return std::hypot(p.x - fixture.centre.x, p.y - fixture.centre.y) <= *fixture.radius + rounding;
    if (const auto& box = fixture.box) {
        const Point at = lib::rotateTo(p - Point{box->x, box->y}, -box->angle);
        return std::abs(at.x) <= box->halfWidth + rounding && std::abs(at.y) <= box->halfHeight + rounding;
    }
    bool isLeft = false, isRight = false;  // of its edges
    for (std::size_t i = 0; i < fixture.polygon.size(); ++i) {
        const Point from = fixture.polygon[i], edge = fixture.polygon[(i + 1) % fixture.polygon.size()] - from;
        const double side = edge.x * (p.y - from.y) - edge.y * (p.x - from.x);
        isLeft = isLeft || side < -rounding;
        isRight = isRight || side > rounding;
    }
    return isLeft != isRight;
}

}  // namespace

std::optional<BodyType> bodyTypeNamed(const std::string& name) {
    if (name == "static") return BodyType::fixed;
    if (name == "dynamic") return BodyType::dynamic;
    if (name == "kinematic") return BodyType::kinematic;
    return {};
}

std::optional<PhysicProperties> PhysicProperties::fromJson(const Json& record) {
    if (!record.is_object()) return {};
    std::optional<BodyType> type = bodyTypeNamed(record.value("object_type", ""));
    if (!type) return {};
    PhysicProperties properties;
    properties.type = *type;
    properties.isFixedRotation = record.value("fixed_roation", false);
    properties.isSleepingAllowed = record.value("can_sleep", true);
    properties.linearDamping = record.value("linear_damping", 0.0);
    properties.angularDamping = record.value("angular_damping", 0.0);
    properties.angularVelocity = record.value("angular_velocity", 0.0);
    properties.gravityScale = record.value("gravity_scale", 1.0);
    std::vector<double> velocity = record.value("linear_velocity", std::vector<double>{0, 0});
    properties.linearVelocity = {velocity.at(0), velocity.at(1)};
    if (record.contains("fixtures"))
        for (const Json& fixture : record["fixtures"]) properties.fixtures.push_back(fixtureOf(fixture));
    return properties;
}

std::optional<PhysicProperties> PhysicProperties::ofGroup(const Json& record, double xScale, double yScale) {
    std::optional<PhysicProperties> properties = fromJson(record);
    if (!properties) return {};
    for (std::size_t i = 0; i < properties->fixtures.size(); ++i) {
        FixtureRecord& fixture = properties->fixtures[i];
        fixture.radiusInset = 0;
        fixture.fixture = scaledShape(fixture, xScale, yScale);
        for (auto& triangle : fixture.triangles)
            for (Point& p : triangle) p = scaled(p, xScale, yScale);
        std::vector<double> offset = record["fixtures"][i].value("position_offset", std::vector<double>{0, 0});
        fixture.offset = {offset.at(0), offset.at(1)};
    }
    return properties;
}

Fixture PhysicProperties::shapeInfo() const {
    Fixture material;
    if (fixtures.empty()) return material;
    const Fixture& first = fixtures.front().fixture;
    material.density = first.density;
    material.friction = first.friction;
    material.bounce = first.bounce;
    material.isSensor = first.isSensor;
    material.filter = first.filter;
    return material;
}

std::vector<Fixture> PhysicProperties::fixturesAt(double xScale, double yScale) const {
    std::vector<Fixture> all;
    for (const FixtureRecord& record : fixtures) {
        if (hasShape(record.fixture)) all.push_back(scaledShape(record, xScale, yScale));
        Fixture polygon = record.fixture;
        for (const auto& triangle : record.triangles) {
            polygon.polygon.clear();
            for (Point p : triangle) polygon.polygon.push_back(scaled(p, xScale, yScale) + record.offset);
            all.push_back(polygon);
        }
        for (const auto& points : record.polygons) {
            polygon.polygon = points;
            all.push_back(polygon);
        }
    }
    return all;
}

bool PhysicProperties::contains(Point p) const {
    const std::vector<Fixture> all = fixturesAt(1, 1);
    return std::any_of(all.begin(), all.end(), [p](const Fixture& fixture) { return isWithin(fixture, p); });
}

platform::Body* PhysicProperties::makeBody(platform::DisplayObject* object, std::vector<Fixture> shapes,
                                           const BodyOptions& options) const {
    for (Fixture& shape : shapes) {
        shape.density = options.density.value_or(shape.density);
        shape.friction = options.friction.value_or(shape.friction);
        shape.bounce = options.bounce.value_or(shape.bounce);
        shape.isSensor = options.isSensor.value_or(shape.isSensor);
        shape.filter = options.filter.value_or(shape.filter);
    }
    platform::Body* body = platform::physics().addBody(object, type, shapes);
    if (!body) return nullptr;
    body->setFixedRotation(isFixedRotation);
    body->setSleepingAllowed(isSleepingAllowed);
    body->setLinearDamping(linearDamping);
    body->setAngularDamping(angularDamping);
    body->setAngularVelocity(angularVelocity);
    body->setGravityScale(gravityScale);
    body->setLinearVelocity(linearVelocity.x, linearVelocity.y);
    return body;
}

}  // namespace app
