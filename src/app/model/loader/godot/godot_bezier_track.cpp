#include "app/model/loader/godot/godot_bezier_track.h"

#include "app/lib/image.h"
#include "app/model/loader/godot/curve.h"
#include "app/model/loader/godot/godot_sprite.h"
#include "lib/graphics/display_ext.h"
#include "lib/math/mathlib.h"

namespace app {

using platform::Json;
using platform::Point;
using platform::Ref;

namespace {

// [corners, triangles, texture coordinates], the triangles by numbers from 1. One that names no corner is left out.
Ref<GodotBezierTrack::Segment> newSegment(const Json& mesh) {
    const std::vector<Point> corners = lib::math::tableToPoints(mesh.at(0).get<std::vector<double>>());
    std::vector<Point> texture = lib::math::tableToPoints(mesh.at(2).get<std::vector<double>>());
    texture.resize(corners.size());
    std::vector<platform::Mesh::Vertex> vertices;
    for (std::size_t i = 0; i < corners.size(); ++i)
        vertices.push_back({static_cast<float>(corners[i].x), static_cast<float>(corners[i].y),
                            static_cast<float>(texture[i].x), static_cast<float>(texture[i].y)});
    const auto numbers = mesh.at(1).get<std::vector<long>>();
    const long last = std::min<long>(static_cast<long>(corners.size()), 0xFFFF);
    std::vector<std::uint16_t> indices;
    for (std::size_t i = 0; i + 2 < numbers.size(); i += 3) {
        auto isCorner = [last](long number) { return number >= 1 && number <= last; };
        if (!std::all_of(&numbers[i], &numbers[i] + 3, isCorner)) continue;
        for (std::size_t k = i; k < i + 3; ++k) indices.push_back(static_cast<std::uint16_t>(numbers[k] - 1));
    }
    return platform::make<GodotBezierTrack::Segment>(std::move(vertices), std::move(indices));
}

void dress(GodotBezierTrack::Segment& segment, const Json& record, const char* fileKey, const Json& colors) {
    if (record.contains(fileKey)) {
        const std::string file = godotResourcePath(record, fileKey);
        std::optional<Point> size = image::getImageInfo(file);
        if (auto wh = record.find("wh"); wh != record.end()) size = {wh->at(0), wh->at(1)};
        if (size) segment.changeMaterial({size->x, size->y, file});
    }
    segment.setFillColor(godotColor(record.contains("color") ? record : colors));
}

std::vector<Point> cornersOf(const platform::Mesh& mesh) {
    std::vector<Point> corners;
    for (const platform::Mesh::Vertex& each : mesh.vertices()) corners.push_back({each.x, each.y});
    return corners;
}

}  // namespace

void GodotBezierTrack::Segment::changeMaterial(const Material& wanted) {
    if (material.filename == wanted.filename) return;
    material = wanted;
    if (Ref<platform::Texture> texture = image::loadRepeatTexture(wanted.filename)) fill().setTexture(texture);
}

GodotBezierTrack::GodotBezierTrack(const Json& record, const Options& options)
    : isClosed(record.value("is_closed", false)) {
    name = record.value("name", "");
    if (record.contains("ground")) createGround(record["ground"], options, Curve(record).height());
    if (record.contains("track")) createTrack(record["track"]);
    if (record.contains("physic_properties")) fixtureType = record["physic_properties"].value("fixture_type", "");
    if (!ground && fixtureType != "track") fixtureType = "edge";
    if (!options.nophysic) createFixturesData(record);
    if (record.contains("visible") && record["visible"].is_boolean()) setVisible(record["visible"]);
    const Point place{record.value("x", 0.0), record.value("y", 0.0)};
    setPosition(place);
    setScale(record.value("xScale", 1.0), record.value("yScale", 1.0));
    setRotation(record.value("rotation", 0.0) * lib::pairkit::degreesPerRadian);

    const platform::Bounds shown = contentBounds();  // it lies in no group yet
    if (shown.isEmpty) return;
    const Point middle = contentToLocal(shown.centre());
    for (int i = 0; i < numChildren(); ++i) child(i)->setPosition(child(i)->position() - middle);
    setPosition(shown.centre());
    anchorOffset = position() - place;
}

void GodotBezierTrack::createTrack(const Json& record) {
    track = add<Group>();
    trackHeight = record.value("track_height", 0.0);
    for (const Json& each : record.value("mesh", Json::array())) {
        Ref<Segment> segment = newSegment(each.at("mesh"));
        dress(*segment, each, "texture", record);
        track->insert(segment);
    }
}

void GodotBezierTrack::createGround(const Json& record, const Options& options, double curveHeight) {
    ground = newSegment(record.at("mesh"));
    dress(*ground, record, "res_path", record);
    const platform::Bounds box = ground->localBounds();
    if (!options.groundHeightOffset || isClosed || box.isEmpty) return insert(ground);
    const double height = curveHeight + *options.groundHeightOffset;
    auto window = add<platform::Container>(box.width(), height);
    window->setPosition(box.centre().x, box.yMin + height / 2);
    window->insert(ground);
    ground->setPosition(Point() - window->position());
}

// What the body will be made of: triangles, or the line of the curve.
void GodotBezierTrack::createFixturesData(const Json& record) {
    if (!record.contains("physic_properties")) return;
    if (fixtureType == "track") {
        for (int i = 0; track && i < track->numChildren(); ++i) {
            auto* segment = static_cast<Segment*>(track->child(i));
            fixtureData.push_back({segment, cornersOf(*segment), segment->indices()});
        }
    } else if (ground && fixtureType != "edge" && fixtureType != "edge_godot") {
        fixtureData.push_back({ground, cornersOf(*ground), ground->indices()});
    } else {
        const DisplayObject* coordinate = ground ? static_cast<DisplayObject*>(ground.get()) : track.get();
        const std::vector<Point> edge =
            record.contains("edge_points") ? lib::math::tableToPoints(record["edge_points"].get<std::vector<double>>())
                                           : Curve(record).edgePoints(record.value("spacing", 512.0));
        fixtureData.push_back({coordinate, edge, {}});
    }
}

// In the coordinates of its body: those of its parent, from its own place.
std::vector<Point> GodotBezierTrack::ownPoints(const Geometry& geometry) const {
    platform::Matrix way;
    for (const platform::DisplayObject* each = geometry.coordinate; each && each != this; each = each->parent())
        way = each->localMatrix() * way;
    std::vector<Point> points;
    for (Point p : geometry.vertices) {
        p = way.apply(p);
        points.push_back({p.x * xScale(), p.y * yScale()});
    }
    return points;
}

std::vector<platform::Fixture> GodotBezierTrack::fixturesOf(platform::Fixture fixture) const {
    const platform::Bounds& box = localBounds();
    if (fixtureType == "box") {
        fixture.box = {0, 0, box.width() / 2 * std::abs(xScale()), box.height() / 2 * std::abs(yScale()), 0};
        return {fixture};
    }
    if (fixtureType == "circle") {
        fixture.radius = box.width() / 2 * std::abs(xScale());
        return {fixture};
    }
    std::vector<platform::Fixture> fixtures;
    for (const Geometry& geometry : fixtureData) {
        const std::vector<Point> points = ownPoints(geometry);
        if (geometry.indices.empty()) {
            fixture.chain = points;
            fixture.isChainClosed = isClosed;
            fixtures.push_back(fixture);
        }
        for (std::size_t i = 0; i + 2 < geometry.indices.size(); i += 3) {
            const Point a = points[geometry.indices[i]], b = points[geometry.indices[i + 1]],
                        c = points[geometry.indices[i + 2]];
            if (std::abs(lib::pairkit::det(b - a, c - a)) < 1) continue;
            fixture.polygon = {a, b, c};
            fixtures.push_back(fixture);
        }
    }
    return fixtures;
}

void GodotBezierTrack::createPhysicObjectForSprite(const PhysicProperties& properties, const BodyOptions& options) {
    platform::Fixture material = properties.shapeInfo();
    if (material.filter.groupIndex == 0) material.filter.groupIndex = -11;
    const std::vector<platform::Fixture> fixtures = fixturesOf(material);
    if (!fixtures.empty()) properties.makeBody(this, fixtures, options);
}

}  // namespace app
