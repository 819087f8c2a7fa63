#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/model/loader/godot/physic_properties.h"
#include "platform/display/shapes.h"

namespace app {

// Ground or road along a curve. Its middle is its origin.
class GodotBezierTrack : public platform::Group {
public:
    struct Options {
        bool nophysic = false;                    // only to be seen
        std::optional<double> groundHeightOffset;  // shows no more of an open ground than this below its lowest point
    };
    explicit GodotBezierTrack(const platform::Json& record) : GodotBezierTrack(record, Options()) {}
    GodotBezierTrack(const platform::Json& record, const Options& options);

    struct Material {
        double width = 0, height = 0;  // of the picture
        std::string filename;
    };
    class Segment : public platform::Mesh {
    public:
        using Mesh::Mesh;
        void changeMaterial(const Material& wanted);  // the picture repeats along the texture coordinates

        Material material;
    };
    platform::Ref<Segment> ground;       // nullptr when there is none
    platform::Ref<platform::Group> track;  // of segments; the same
    double trackHeight = 0;

    // How far its origin lies from its place in the file. Joints are anchored at the latter.
    platform::Point anchorOffset;

    void createPhysicObjectForSprite(const PhysicProperties& properties, const BodyOptions& options = {});

private:
    // Points and triangles in the coordinates of an object within this one, so that they follow every later change.
    struct Geometry {
        const platform::DisplayObject* coordinate;
        std::vector<platform::Point> vertices;
        std::vector<std::uint16_t> indices;  // none: the points are a line
    };

    void createTrack(const platform::Json& record);
    void createGround(const platform::Json& record, const Options& options, double curveHeight);
    void createFixturesData(const platform::Json& record);
    std::vector<platform::Point> ownPoints(const Geometry& geometry) const;
    std::vector<platform::Fixture> fixturesOf(platform::Fixture material) const;

    std::vector<Geometry> fixtureData;
    std::string fixtureType;
    bool isClosed;
};

}  // namespace app
