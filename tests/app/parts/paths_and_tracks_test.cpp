#include <gtest/gtest.h>

#include "app/model/loader/godot/godot_bezier_track.h"
#include "app/model/loader/godot/godot_loader_ext.h"
#include "platform/drawing/renderer.h"
#include "support/game_test.h"

using app::Curve;
using app::GodotBezierTrack;
using platform::Json;
using platform::Point;

namespace {

Json curveOf(std::initializer_list<Point> points, double spacing) {
    Json curve = Json::array();
    for (Point p : points) curve.push_back({p.x, p.y, 0, 0, 0, 0});
    return {{"curve", curve}, {"spacing", spacing}};
}

Json pathOf(const std::string& more) {
    Json path = Json::parse(R"({"type": "path", "name": "way", "time": 2, "lookahead": 4, "startAtLaunch": true,
        "curve": [[100, 0, 0, 0, 0, 0], [300, 0, 0, 0, 0, 0]], "children": [{"type": "sprite", "name": "a",
        "res_path": "res://vantor/tags/a.png", "width": 20, "height": 20, "color": "#ffffff", "x": 110, "y": 50}]})");
    path.merge_patch(Json::parse(more));
    return path;
}

std::unique_ptr<app::GodotLoaderExt> load(const Json& child) {
    Json root{{"type", "group"}, {"name", "root"}, {"children", Json::array({child})}};
    auto level = std::make_shared<const Json>(Json{{"layout", Json::array({root})}});
    auto loader = std::make_unique<app::GodotLoaderExt>(level, app::GodotLoader::Options());
    platform::stage()->insert(loader->view());
    return loader;
}

// A road of two triangles, 200 wide and 40 high, around 0, 0.
const char* const road = R"({"name": "road", "x": 500, "y": 300, "curve": [[-100, 0, 0, 0, 0, 0], [100, 0, 0, 0, 0, 0]],
    "track": {"track_height": 40, "mesh": [{"texture": "res://vantor/none.png", "color": "#ff0000", "mesh":
    [[-100, -20, 100, -20, 100, 20, -100, 20], [1, 2, 3, 1, 3, 4, 1, 2, 9], [0, 0, 1, 0, 1, 1, 0, 1]]}]},
    "physic_properties": {"object_type": "static", "fixture_type": "track", "linear_velocity": [0, 0],
    "fixtures": [{"density": 1, "friction": 0.5, "bounce": 0, "group_index": 3}]}})";

class PathsAndTracks : public testing::Test {
protected:
    void TearDown() override {
        platform::physics().removeEverything();
        platform::stage()->removeChildren();
    }
};

}  // namespace

TEST(CurveOfLevels, IsBakedIntoEvenSteps) {
    Curve curve(curveOf({{0, 0}, {100, 0}}, 32));
    curve.bake();
    EXPECT_NEAR(curve.getBakedLength(), 100, 0.1);
    EXPECT_NEAR(curve.interpolateBaked(64)->x, 64, 0.1);
    EXPECT_NEAR(curve.interpolateBaked(98)->x, 98, 0.1);
    EXPECT_NEAR(curve.interpolateBaked(50, true)->x, 50, 0.5);
    EXPECT_EQ(curve.interpolateBaked(-5)->x, 0);
    EXPECT_EQ(curve.interpolateBaked(1e9)->x, 100);
    for (double spacing : {0.0, -1.0, 1e-9}) Curve(curveOf({{0, 0}, {1e6, 5}}, spacing)).bake();
    Curve point(curveOf({{7, 0}}, 32)), none(curveOf({}, 32));
    point.bake();
    none.bake();
    EXPECT_EQ(point.interpolateBaked(3)->x, 7);
    EXPECT_FALSE(none.interpolateBaked(0));
    const std::vector<Point> edge = Curve(curveOf({{0, 0}, {1000, 0}}, 0)).edgePoints(512);
    ASSERT_EQ(edge.size(), 3u);
    EXPECT_NEAR(edge[1].x, 512, 1e-6);
}

TEST_F(PathsAndTracks, PathsMoveWhatLiesBeneathThem) {
    const struct {
        const char* settings;
        double seconds, x, y;
        double rotation = 0, xScale = 1;
    } cases[] = {
        {"{}", 1, 200, 0},
        {"{}", 3, 300, 0},
        {R"({"startAtLaunch": false})", 1, 110, 50},
        {R"({"relativeMove": true})", 1, 210, 50},
        {R"({"startAtEndPoint": true, "rotate": true})", 0.5, 250, 0, 270},
        {R"({"rotate": true})", 3, 300, 0, 90},
        {R"({"cyclicMotion": true, "flipX": true})", 2.5, 150, 0, 0, -1},
        {R"({"cyclicMotion": true, "restartAtOtherEnd": true})", 2.5, 250, 0},
        {R"({"time": 0})", 1, 110, 50},
        {R"({"curve": [], "rotate": true})", 1, 0, 0, 90},
    };
    for (const auto& each : cases) {
        auto loader = load(pathOf(each.settings));
        platform::Ref<platform::DisplayObject> object = loader->spriteWithUniqueName("a")->view;
        loader->startAllPaths();
        loader.reset();  // they go on without it
        for (int tick = 0; tick < each.seconds * 60; ++tick) platform::loop().tick();
        EXPECT_NEAR(object->x(), each.x, 5) << each.settings;
        EXPECT_NEAR(object->y(), each.y, 1) << each.settings;
        EXPECT_NEAR(object->rotation(), each.rotation, 1) << each.settings;
        EXPECT_EQ(object->xScale(), each.xScale) << each.settings;
        platform::stage()->removeChildren();
    }
}

TEST_F(PathsAndTracks, TracksAreRoadsWithTheirOriginInTheMiddle) {
    Json record = Json::parse(road);
    record["track"]["mesh"][0]["mesh"][0] = {-80, -20, 120, -20, 120, 20, -80, 20};
    auto loader = load(record);
    auto* track = dynamic_cast<GodotBezierTrack*>(loader->spriteWithUniqueName("road")->view.get());
    ASSERT_TRUE(track);
    EXPECT_EQ(track->position(), (Point{520, 300}));
    EXPECT_EQ(track->anchorOffset, (Point{20, 0}));
    EXPECT_EQ(track->contentBounds().xMin, 420);

    platform::physics().start();
    loader->start();
    ASSERT_TRUE(track->body());
    auto marble = platform::stage()->add<platform::Circle>(10);
    marble->setPosition(600, 200);
    platform::physics().addBody(marble, platform::BodyType::dynamic, {platform::Fixture{.radius = 10}});
    for (int tick = 0; tick < 120; ++tick) platform::loop().tick();
    EXPECT_NEAR(marble->y(), 300 - 20 - 10, 2);
    platform::physics().pause();
}

TEST_F(PathsAndTracks, GroundsMayShowOnlyTheirTop) {
    Json record = Json::parse(road);
    record["ground"] = {{"mesh", record["track"]["mesh"][0]["mesh"]}, {"color", "#00ff00"}};
    record.erase("track");
    record["physic_properties"]["fixture_type"] = "polygon";
    auto whole = platform::make<GodotBezierTrack>(record);
    auto top = platform::make<GodotBezierTrack>(record, GodotBezierTrack::Options{true, 10});
    EXPECT_EQ(whole->contentHeight(), 40);
    EXPECT_EQ(top->contentHeight(), 10);
    EXPECT_EQ(top->contentBounds().yMin, 280);
}
