#pragma once

#include <optional>
#include <vector>

#include "platform/files/json.h"
#include "platform/physics/physics.h"

namespace app {

// What replaces the file's own in every fixture of a body.
struct BodyOptions {
    std::optional<double> density, friction, bounce;
    std::optional<bool> isSensor;
    std::optional<platform::CollisionFilter> filter;
};

// How an object of a level file becomes a body.
struct PhysicProperties {
    platform::BodyType type = platform::BodyType::fixed;
    bool isFixedRotation = false;
    bool isSleepingAllowed = true;
    double linearDamping = 0, angularDamping = 0;
    double angularVelocity = 0;
    double gravityScale = 1;
    platform::Point linearVelocity;

    // The shapes are those of the file, for an object of scale 1.
    struct FixtureRecord {
        platform::Fixture fixture;                           // material, filter, and box, circle or chain
        std::vector<std::vector<platform::Point>> triangles;  // one fixture each, scaled with the object
        std::vector<std::vector<platform::Point>> polygons;   // the same, but never scaled
        platform::Point offset;                              // added to the triangles after scaling
        double radiusInset = 0;                              // taken off a circle after scaling
    };
    std::vector<FixtureRecord> fixtures;

    // Nothing for a description that makes no body ("nophysic", or none at all). A physic group has a scale of its own
    // that only its fixtures follow.
    static std::optional<PhysicProperties> fromJson(const platform::Json& record);
    static std::optional<PhysicProperties> ofGroup(const platform::Json& record, double xScale, double yScale);

    platform::Fixture shapeInfo() const;  // that of the first fixture, without a shape
    std::vector<platform::Fixture> fixturesAt(double xScale, double yScale) const;
    bool contains(platform::Point p) const;  // solid there, at scale 1

    // Gives the object its body.
    platform::Body* makeBody(platform::DisplayObject* object, std::vector<platform::Fixture> fixtures,
                             const BodyOptions& options = {}) const;
};

// "static", "dynamic" or "kinematic"; nothing for any other word.
std::optional<platform::BodyType> bodyTypeNamed(const std::string& name);

}  // namespace app
