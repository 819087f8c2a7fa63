#include <gtest/gtest.h>

#include "app/model/loader/godot/godot_animated_sprite.h"
#include "app/model/loader/godot/godot_loader_ext.h"
#include "platform/program/loop.h"

using app::GodotLoaderExt;
using app::PhysicProperties;
using platform::Json;
using platform::Point;

namespace {

const char* const body = R"("physic_properties": {"object_type": "dynamic", "linear_velocity": [0, 0],
    "fixtures": [{"density": 1, "radius": 10}]})";

std::string sprite(const std::string& name, double x, double y, const std::string& more = R"("tag": 0)") {
    return R"({"type": "sprite", "res_path": "res://vantor/tags/a.png", "width": 20, "height": 20, "color": "#ffffff",
               "name": ")" +
           name + R"(", "x": )" + std::to_string(x) + R"(, "y": )" + std::to_string(y) + ", " + more + "}";
}

std::unique_ptr<GodotLoaderExt> load(const std::string& children, const GodotLoaderExt::Options& options = {}) {
    const std::string root = R"({"type": "group", "name": "root", "x": 500, "y": 500, "children": [)" + children + "]}";
    auto level = std::make_shared<const Json>(Json::parse(R"({"layout": [)" + root + "]}"));
    auto loader = std::make_unique<GodotLoaderExt>(level, options);
    platform::stage()->insert(loader->view());
    return loader;
}

class GodotLoader : public testing::Test {
protected:
    void TearDown() override {
        platform::physics().removeEverything();
        platform::stage()->removeChildren();
    }
};

}  // namespace

TEST_F(GodotLoader, FindsObjectsByTheBeginningOfTheirName) {
    auto loader = load(sprite("wheel;big;red", 1, 2, R"("tag": 4)") + "," + sprite("wheel", 3, 4));
    ASSERT_TRUE(loader->spriteWithUniqueName("wheel"));
    EXPECT_EQ(loader->spriteWithUniqueName("wheel")->view->x(), 1);
    EXPECT_EQ(loader->spritesWithTag(6).size(), 1u);
    EXPECT_FALSE(loader->spriteWithUniqueName("big"));
    EXPECT_EQ(loader->view()->x(), 0) << "a plain group stands at 0, 0";
}

TEST_F(GodotLoader, GroupsThatArePlacedKeepTheirContentInPlace) {
    auto loader = load(R"({"type": "group", "name": "g", "x": 100, "y": 50, "custom_info": {"onLoad": "sprite_insert"},
        "children": [)" + sprite("inside", 120, 70) + "]}");
    auto* group = loader->spriteWithUniqueName("g")->view.get();
    auto* inside = loader->spriteWithUniqueName("inside")->view.get();
    EXPECT_EQ(group->position(), (Point{100, 50}));
    EXPECT_EQ(inside->position(), (Point{20, 20}));

    const std::string later = R"({"type": "group", "name": "later", "custom_info": {"onLoad": "level_insert"},
        "children": [)" + sprite("unmade", 0, 0) + "]}";
    EXPECT_FALSE(load(later)->spriteWithUniqueName("unmade"));
    EXPECT_TRUE(load(later, {.ignoreInserted = true})->spriteWithUniqueName("unmade"));
}

TEST_F(GodotLoader, RunsAndComesBack) {
    auto loader = load(sprite("a", 5, 5, body));
    auto& view = *loader->loadedSprites.front()->view;
    loader->start(10, 20, 30, 2, 2);
    EXPECT_EQ(view.position(), (Point{20, 30}));
    EXPECT_EQ(view.rotation(), 30);
    EXPECT_EQ(view.xScale(), 2);
    EXPECT_TRUE(view.body());
    loader->stop();
    EXPECT_EQ(view.position(), (Point{5, 5}));
    EXPECT_EQ(view.xScale(), 1);
    EXPECT_FALSE(view.body());
}

TEST_F(GodotLoader, MakesJointsAndSkipsThoseThatLackAnObject) {
    auto loader = load(
        R"({"joint": true, "type": "gear", "name": "gear", "a": "a", "b": "b",
            "joint_a": "p", "joint_b": "q", "ratio": 2},
           {"joint": true, "type": "pivot", "name": "p", "a": "c", "b": "a", "anchor_a": [10, -5]},
           {"joint": true, "type": "pivot", "name": "q", "a": "c", "b": "b"},
           {"joint": true, "type": "weld", "name": "lost", "a": "c", "b": "nobody"},)" +
        sprite("a", 0, 0, body) + "," + sprite("b", 100, 0, body) + "," + sprite("c", 50, 0, body));
    loader->start();
    for (const char* name : {"gear", "p", "q"})
        EXPECT_TRUE(loader->jointWithUniqueName(name)->getPhysicsJoint()) << name;
    EXPECT_FALSE(loader->jointWithUniqueName("lost")->getPhysicsJoint());
    EXPECT_EQ(loader->jointsWithPattern("^[pq]$").size(), 2u);
    loader->stop();
    EXPECT_FALSE(loader->jointWithUniqueName("p")->getPhysicsJoint());
}

TEST_F(GodotLoader, AMissingOrBrokenFileGivesAnEmptyLevel) {
    GodotLoaderExt loader("assets/levels/export/no-such.json", {});
    EXPECT_FALSE(loader.view());
    loader.start();
    loader.stop();
    for (const char* text : {"3", "[]", R"({"layout": {}})", R"({"layout": []})", R"({"layout": [3]})"})
        EXPECT_FALSE(GodotLoaderExt(std::make_shared<const Json>(Json::parse(text)), {}).view()) << text;
}

TEST(PhysicPropertiesOfFiles, ShapesFollowTheScale) {
    auto fixtures = [](const char* fixture, double xScale, double yScale, bool isGroup = false) {
        Json json{{"object_type", "dynamic"}, {"fixtures", Json::array({Json::parse(fixture)})}};
        auto properties = isGroup ? PhysicProperties::ofGroup(json, 1.5, 1.5) : PhysicProperties::fromJson(json);
        return properties->fixturesAt(xScale, yScale);
    };
    EXPECT_EQ(fixtures(R"({"radius": 10})", 2, 1)[0].radius, 19);
    EXPECT_EQ(fixtures(R"({"radius": 10})", 2, 1, true)[0].radius, 30);
    EXPECT_GT(fixtures(R"({"radius": 1})", 0.5, 1)[0].radius, 0);
    const char* const turned = R"({"box": {"x": 3, "y": 0, "halfWidth": 5, "halfHeight": 6, "angle": 30}})";
    const auto box = *fixtures(turned, -2, 1)[0].box;
    EXPECT_EQ(box.x, -6);
    EXPECT_EQ(box.halfWidth, 10);
    EXPECT_EQ(box.angle, 30);
    const auto triangle = fixtures(R"({"vertices": [0, 0, 4, 0, 0, 4], "indices": [0, 1, 2]})", -1, 2);
    ASSERT_EQ(triangle.size(), 1u);
    EXPECT_EQ(triangle[0].polygon[1], (Point{-4, 0}));
    EXPECT_FALSE(PhysicProperties::fromJson({{"object_type", "nophysic"}}));
}

TEST_F(GodotLoader, PicturesPlayAsOftenAsTheySay) {
    auto sprite = platform::make<app::GodotAnimatedSprite>(Json::parse(R"({"current": "wink", "playing": true,
        "sheets": {"frames": [{"res_path": "", "width": 1, "height": 1}, {"res_path": "", "width": 2, "height": 1}]},
        "animations": [{"name": "wink", "frames": [1, 2, 2], "time": 300, "loopCount": 2}]})"));
    platform::stage()->insert(sprite);
    std::string shown;
    for (int tick = 0; tick < 60; ++tick) {
        platform::loop().tick();
        const char now = sprite->width() == 1 ? '1' : '2';
        if (shown.empty() || shown.back() != now) shown += now;
    }
    EXPECT_EQ(shown, "1212");
    EXPECT_FALSE(sprite->isPlaying());
}

TEST_F(GodotLoader, APieceOfABiggerLevelIsMovedToItsPlace) {
    auto loader = load(sprite("a", 5, 5, body) + "," + sprite("b", 5, 5, body));
    const auto a = loader->loadedSprites[0]->view, b = loader->loadedSprites[1]->view;
    b->removeSelf();
    loader->addPhysics(10, 20);
    EXPECT_EQ(a->position(), (Point{15, 25}));
    EXPECT_TRUE(a->body());
    EXPECT_FALSE(b->body()) << "what was taken out meanwhile leaves nothing solid behind";
}
