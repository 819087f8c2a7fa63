#include "app/devscenes/small_scenes.h"
#include "app/devscenes/sprite_shader.h"
#include "app/devscenes/test_gen_outline.h"
#include "app/devscenes/test_tracer.h"
#include "lib/graphics/poly.h"
#include "lib/system/app_config.h"
#include "platform/files/files.h"
#include "platform/physics/physics.h"
#include "support/game_test.h"

using namespace app;
using platform::DisplayObject;
using platform::Folder;
using platform::Point;

namespace {

// Scenes and tools for the people who make the game. Pictures of them lie in the build folder.
class Makers : public GameTest {
protected:
    Makers() { platform::files::setFolder(Folder::caches, buildFolder); }
    static void keepPicture(const std::string& name) {
        using namespace lib::screen;
        platform::savePng(platform::stage(), "makers_" + name + ".png", Folder::caches, {{L, T, R, B}, 1024, 768});
    }
    DisplayObject* only(const std::string& name) {
        auto found = things(name);
        return found.size() == 1 ? found[0] : nullptr;
    }
    void drag(DisplayObject* thing, Point way, int steps = 8) {
        const Point at = thing->contentBounds().centre();
        finger.down(at.x, at.y);
        for (int i = 0; i < steps; ++i) {
            finger.by(way.x / steps, way.y / steps);
            ticks(1);
        }
    }
};

TEST_F(Makers, TheShaderSceneCoversHomeAndBreaksItsBar) {
    lib::appConfig().testMode = true;
    ASSERT_TRUE(gotoScene(scene_info::home()));
    ticks(20);
    keepPicture("home");
    for (int visit : {1, 2}) {
        tap("shader test");
        DisplayObject* bar = only("bar");
        ASSERT_TRUE(bar) << visit;
        if (visit == 1) {
            tap("back");  // before it breaks
            EXPECT_TRUE(things("TestSpriteShader").empty());
            ticks(100);
            continue;
        }
        Point play = only("play")->contentBounds().centre();
        EXPECT_TRUE(finger.down(play.x + 500, play.y));
        finger.up();
        EXPECT_EQ(currentScene()->info.name, scene_info::home().name);
        keepPicture("bar");
        ticks(80);
        keepPicture("bar_broken");
        drag(bar, {300, 40});
        finger.up();
        EXPECT_NEAR(bar->x(), lib::screen::CX + 300, 1);
        keepPicture("bar_moved");
    }
    platform::Ref scene = only("TestSpriteShader");
    tap("back");
    EXPECT_TRUE(scene->isRemoved());
    EXPECT_TRUE(only("play"));
    lib::appConfig().testMode = false;
}

TEST_F(Makers, OtherTriesOfTheShaderSceneCanBeRun) {
    auto scene = TestBase::open<TestSpriteShader>();
    only("bar")->setVisible(false);
    scene->testCapsule2D();
    scene->testSnailCam();
    scene->testFlags();
    for (int i = 0; i < 3; ++i) tap("flag");
    ticks(60 * 14);
    keepPicture("outlines");
    scene->testGrid();
    drag(only("paper"), {-200, 100});
    keepPicture("grid");
    EXPECT_NEAR(only("world")->x(), -200, 1);
    drag(only("paper"), {4 * lib::screen::RW, 0}, 1);  // never beyond the bounds of the world
    EXPECT_NEAR(only("world")->x(), 1.5 * lib::screen::RW, 1);
    finger.up();
    scene->clearSelf();

    scene = TestBase::open<TestSpriteShader>();
    only("bar")->setVisible(false);
    scene->testGrid2();
    drag(only("paper"), {-200, 100});
    finger.up();
    keepPicture("grid2");
    EXPECT_NEAR(only("world")->x(), -200, 1);
    scene->clearSelf();
}

TEST_F(Makers, TrailsHaveTheColourInTheMiddleOfTheirMarbles) {
    auto scene = TestBase::open<TestSpriteShader>();
    bool isWritten = false;
    scene->genTailColors([&](bool result) { isWritten = result; });
    ticks(20);
    keepPicture("marbles");
    ASSERT_TRUE(isWritten);
    const auto bytes = platform::files::read("assets/tail_colors_dict.json", Folder::documents);
    EXPECT_EQ(bytes, platform::files::read("assets/tail_colors_dict.json", Folder::resource));
    const auto file = *platform::decodeJson(*bytes).value;
    ASSERT_EQ(file.size(), 1u);
    EXPECT_EQ(file["colors"]["coral"], "#f5483f");
    EXPECT_EQ(file["colors"].size(), image::getSheet("assets/images/sprites/colors.png")->frames.size());
}

TEST_F(Makers, OutlinesAreOnlyWrittenForPicturesThatNeedThem) {
    const Point size{100, 100};
    auto square = [](double side) { return std::vector<Point>{{0, 0}, {side, 0}, {side, side}, {0, side}}; };
    EXPECT_DOUBLE_EQ(TestGenOutline::coverage(square(50), size), 0.25);
    EXPECT_DOUBLE_EQ(TestGenOutline::coverage({{0, 0}, {100, 100}, {100, 0}, {0, 100}}, size), 1) << "crossing itself";

    auto scene = TestBase::open<TestGenOutline>();
    EXPECT_TRUE(scene->isWritten);
    EXPECT_EQ(scene->layer->numChildren(), 1) << "a sticker or an object whose outline covers too little of it";
    scene->clearSelf();
    EXPECT_THROW(TestGenOutline::genOutline(8, "assets/no such.png"), std::runtime_error);
}

TEST_F(Makers, AllTrailsFollowOneFinger) {
    auto scene = TestBase::open<TestTracer>();
    auto balls = things("ball");
    ASSERT_GT(balls.size(), 9u);
    EXPECT_EQ(balls[0]->position(), (Point{lib::screen::CX - 184, lib::screen::CY - 256}));
    EXPECT_EQ(balls[8]->position(), (Point{lib::screen::CX - 184, lib::screen::CY - 184}));
    const Point before = balls[5]->position();
    drag(balls[0], {400, 200}, 16);
    EXPECT_NEAR(balls[5]->x(), before.x + 400, 1);
    keepPicture("trails");
    tap("clear trail");
    tap("back");
    EXPECT_TRUE(things("TestTracer").empty());
}

TEST_F(Makers, TheFirstRibbonEndsAtATurnBackAndFades) {
    auto scene = TestBase::open<TestTracer>();
    scene->createDraggableBall();
    drag(only("yellow ball"), {600, 0}, 40);
    drag(only("yellow ball"), {-300, 20}, 20);
    const std::vector<Point> points = scene->path.points();
    for (std::size_t i = 1; i < 10; ++i) EXPECT_NEAR(points[i].x - points[i - 1].x, RibbonPath::spacing, 0.01);
    keepPicture("ribbon");
    finger.up();
    ticks(70);
    EXPECT_LE(scene->path.evenlySpacedPointsQueue.size(), 1u);

    const std::vector<Point> way{{300, 1100}, {500, 1100}, {600, 1250}, {900, 1150}, {1100, 1300}};
    scene->clearTrail();
    auto shifted = [&](double dx) {
        std::vector<Point> moved = way;
        for (Point& p : moved) p.x += dx;
        return moved;
    };
    scene->pointsToMesh(shifted(0));
    scene->pointsToMesh2(shifted(250));
    scene->pointsToMesh3(shifted(500));
    scene->testMeshColor();
    for (Point p : shifted(750))
        for (int i = 0; i < 2; ++i) scene->path.addPoint(p);  // the finger stood still
    scene->drawTrack();
    const auto drawn = things("", scene->layer);
    EXPECT_TRUE(std::ranges::any_of(drawn, [](DisplayObject* each) {
        return dynamic_cast<platform::Mesh*>(each) && each->contentBounds().xMax > 1800;
    }));
    scene->debugDrawPoints();
    keepPicture("ribbons");
    scene->clearSelf();
}

TEST_F(Makers, TheSmallScenesRun) {
    auto collision = TestBase::open<TestTestCollision>();
    DisplayObject* slab = only("slab");
    const double before = slab->y();
    ticks(55);
    EXPECT_EQ(slab->y(), before);
    ticks(120);
    keepPicture("collision");
    EXPECT_GT(slab->y(), before + 400);
    collision->clearSelf();
    platform::physics().drawShapes(false);

    auto touch = TestBase::open<TestTouchTap>();
    tap("square");
    keepPicture("touch");
    touch->clearSelf();

    auto preview = TestBase::open<TestPreview>();
    ticks(60);
    keepPicture("preview");
    EXPECT_TRUE(finger.down(300, 300));
    finger.up();
    tap("back");
    EXPECT_TRUE(things("TestPreview").empty());
}

}  // namespace
