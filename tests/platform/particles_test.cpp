#include "platform/physics/particles.h"

#include <gtest/gtest.h>

#include <cmath>

#include "platform/display/shapes.h"

namespace platform {
namespace {

class WaterTest : public ::testing::Test {
protected:
    WaterTest() {
        physics().start();
        water = make<ParticleSystem>(ParticleOptions{});
        world->insert(water);
    }
    ~WaterTest() override {
        world->removeSelf();
        physics().removeEverything();
        physics().pause();
    }
    static void run(int ticks) {
        for (int i = 0; i < ticks; ++i) physics().step();
    }
    Ref<Rect> body(double x, double y, BodyType type, const std::vector<Fixture>& fixtures) {
        auto made = world->add<Rect>(x, y, 10, 10);
        physics().addBody(made, type, fixtures);
        return made;
    }
    static Fixture side(double x, double y, double halfWidth, double halfHeight) {
        Fixture fixture;
        fixture.box = Fixture::Box{x, y, halfWidth, halfHeight};
        return fixture;
    }
    // Open at the top, 280 wide inside, its floor at 240. The floor is the last fixture.
    Ref<Rect> pot() {
        return body(0, 0, BodyType::fixed, {side(-150, 0, 10, 250), side(150, 0, 10, 250), side(0, 250, 160, 10)});
    }
    void pour(double x, double y, double halfWidth, double halfHeight) {
        water->createGroup({x, y, halfWidth, halfHeight, 0, {}, 0, true, true});
    }

    Ref<Group> world = make<Group>();
    Ref<ParticleSystem> water;
};

TEST_F(WaterTest, APotHoldsItAtNearlyItsOwnVolumeWithALevelSurface) {
    pot();
    pour(0, 0, 120, 120);
    double volume = water->count() * 12 * 12 * std::sqrt(3) / 2;
    run(600);
    double highest[4] = {240, 240, 240, 240}, lowest = 0;
    for (Point p : water->positions()) {
        ASSERT_LT(std::abs(p.x), 140);
        ASSERT_LT(p.y, 240);
        double& top = highest[std::min(3, int((p.x + 140) / 70))];
        top = std::min(top, p.y);
    }
    for (double top : highest) {
        EXPECT_NEAR(240 - top, volume / 280, volume / 280 * 0.2);
        lowest = std::max(lowest, std::abs(top - highest[0]));
    }
    EXPECT_LT(lowest, 12);
    std::vector<Point> before = water->positions();
    run(60);
    std::vector<Point> after = water->positions();
    double way = 0;
    for (std::size_t i = 0; i < before.size(); ++i)
        way += std::hypot(after[i].x - before[i].x, after[i].y - before[i].y) / before.size();
    EXPECT_LT(way, 6);  // on average, in a second
}

TEST_F(WaterTest, WaterPouredIntoWaterDoesNotBurst) {
    pot();
    pour(0, 0, 120, 120);
    pour(0, 0, 120, 120);
    pour(10, -110, 120, 120);
    for (int i = 0; i < 120; ++i) {
        run(1);
        // It reaches up to -230. A drop that is squeezed out may leap a little.
        for (Point p : water->positions()) ASSERT_GT(p.y, -280) << "after " << i;
    }
}

TEST_F(WaterTest, ThinWallsHoldAFastJet) {
    Fixture wall;
    wall.chain = {{-300, 0}, {0, 0}, {300, 0}};
    body(0, 1500, BodyType::fixed, {wall});
    pour(0, 0, 50, 100);
    run(80);
    for (Point p : water->positions()) EXPECT_TRUE(p.y < 1500 || std::abs(p.x) > 300) << p.x << " " << p.y;
}

TEST_F(WaterTest, LightThingsFloatAndHeavyThingsSink) {
    pot();
    pour(0, 20, 135, 200);
    run(120);
    Fixture ball;
    ball.radius = 30;
    ball.density = 0.2;
    auto light = body(-70, -260, BodyType::dynamic, {ball});
    ball.density = 4;
    auto heavy = body(70, -260, BodyType::dynamic, {ball});
    run(400);
    EXPECT_GT(heavy->y(), 190);
    EXPECT_LT(light->y(), 50);
}

// What the flower pot needs: drops that reach one fixture are told once each, and taken away where they touched.
TEST_F(WaterTest, DropsTellWhichFixtureTheyTouchAndCanBeTakenAwayThere) {
    auto bowl = pot();
    pour(0, 0, 60, 60);
    int all = water->count(), told = 0, open = 0;
    std::vector<Point> places;
    bowl->listen<ParticleCollisionEvent>(this, [&](ParticleCollisionEvent& event) {
        open += event.hasBegun ? 1 : -1;
        if (!event.hasBegun || event.fixture != 2) return;
        EXPECT_EQ(event.system, water);
        EXPECT_NEAR(event.at.y, 240, 8);
        ++told;
        places.push_back(event.at);
    });
    for (int i = 0; i < 900 && water->count() > 0; ++i) {
        run(1);
        for (Point p : places) water->destroyInBox(p.x, p.y, 8, 8);
        places.clear();
    }
    run(1);
    EXPECT_EQ(water->count(), 0);
    EXPECT_EQ(open, 0);
    EXPECT_LE(told, all);
    EXPECT_GT(told, all / 3);
}

TEST_F(WaterTest, ABodyMayGoWhileItsDropsAreTold) {
    auto bowl = pot();
    pour(0, 150, 100, 80);
    bowl->listen<ParticleCollisionEvent>(this, [&](ParticleCollisionEvent& event) { event.target->removeSelf(); });
    run(60);
    EXPECT_EQ(bowl->body(), nullptr);
    EXPECT_GT(water->positions().front().y, 400);
}

TEST_F(WaterTest, AllWaterMayGoWhileItsDropsAreTold) {
    auto bowl = pot();
    pour(0, 150, 100, 80);
    auto more = world->add<ParticleSystem>(ParticleOptions{});
    more->createGroup({0, -100, 50, 50});
    more = water = nullptr;
    bowl->listen<ParticleCollisionEvent>(this, [&] { physics().removeEverything(); });
    run(60);
    EXPECT_EQ(world->numChildren(), 1);
}

TEST_F(WaterTest, DropsLiveAsLongAsTheyShould) {
    water->createGroup({0, 0, 30, 30, 0, {}, 0.5});
    pour(200, 0, 30, 30);
    int all = water->count();
    run(25);
    EXPECT_EQ(water->count(), all);
    water->pause();
    std::vector<Point> still = water->positions();
    run(60);
    EXPECT_EQ(water->positions(), still);
    water->resume();
    run(10);
    EXPECT_EQ(water->count(), all / 2);
    physics().removeEverything();
    EXPECT_EQ(water->count(), 0);
    EXPECT_TRUE(water->isRemoved());
    run(1);
}

}  // namespace
}  // namespace platform
