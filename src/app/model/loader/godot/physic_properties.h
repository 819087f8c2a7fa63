#pragma once

#include <optional>
#include <vector>

#include "platform/json.h"
#include "platform/physics.h"

namespace app {

// How an object of a level file becomes a body.
struct PhysicProperties {
    platform::BodyType type = platform::BodyType::fixed;
    bool isFixedRotation = false;
    bool isSleepingAllowed = true;
    double linearDamping = 0, angularDamping = 0;
    double angularVelocity = 0;
    double gravityScale = 1;
    platform::Point linearVelocity;

    // Each with the shape that the file gives, for an object of scale 1.
    struct FixtureRecord {
        platform::Fixture material;                         // box and radius stand here, too
        std::vector<std::vector<platform::Point>> polygons;  // triangles, scaled with the object
        std::vector<std::vector<platform::Point>> finalPolygons;  // used as they are
        platform::Point offset;                             // of the polygons of a physic group
    };
    std::vector<FixtureRecord> fixtures;

    // Nothing for a description that makes no body ("nophysic", or none at all).
    static std::optional<PhysicProperties> fromJson(const platform::Json& record);

    // Density, friction, bounce and filter of the first fixture, without a shape.
    platform::Fixture material() const;
};

// Makes the body of an object that the file describes: its fixtures follow the object's scale.
platform::Body* createPhysicObject(platform::DisplayObject* object, const PhysicProperties& properties);
// The same with fixtures that were worked out at their final size.
platform::Body* createPhysicObject(platform::DisplayObject* object, const PhysicProperties& properties,
                                   const std::vector<platform::Fixture>& fixtures);

}  // namespace app
