#include "app/ui/scene_build/bench/world_view.h"

#include "lib/screen.h"
#include "support/finger.h"

using app::WorldView;
using lib::Pose;
using platform::Point;
namespace screen = lib::screen;

namespace {

class World : public OnStage {
protected:
    Point seenAt(double x, double y) const { return world.workGroup->contentToLocal({x, y}); }
    void expectSame(Point a, Point b) {
        EXPECT_NEAR(a.x, b.x, 1e-6);
        EXPECT_NEAR(a.y, b.y, 1e-6);
    }
    void wheel(double scroll, Point at) {
        platform::MouseEvent event;
        event.x = at.x;
        event.y = at.y;
        event.scrollY = scroll;
        platform::programEvents().dispatch(event);
    }
    platform::Ref<platform::Group> layer = show<platform::Group>();
    WorldView world{layer, 318};
    const Pose start = world.view();
};

TEST_F(World, OneFingerNeverMovesIt) {
    finger.down(500, 500);
    for (int i = 0; i < 10; ++i) finger.by(30, 20);
    EXPECT_EQ(world.view(), start);
}

TEST_F(World, TwoFingersMoveItOnceOneHasReallyMoved) {
    finger.down(500, 500);
    second.down(900, 500);
    finger.by(30, 30);
    second.by(30, 30);
    EXPECT_EQ(world.view(), start);  // they only rest

    for (int i = 0; i < 8; ++i) finger.by(0, 10);
    EXPECT_NE(world.view(), start);
    Pose moved = world.view();
    second.by(10, 0);  // has not gone far enough to count
    EXPECT_EQ(world.view(), moved);
}

TEST_F(World, APinchKeepsWhatIsBetweenTheFingers) {
    finger.down(500, 600);
    second.down(900, 600);
    finger.by(-65, 0);
    second.by(65, 0);
    Pose begun = world.view();
    Point between = seenAt(700, 600);
    for (int i = 0; i < 10; ++i) {
        finger.by(-10, 0);
        second.by(10, 0);
    }
    EXPECT_GT(world.view().xScale, begun.xScale * 1.2);
    expectSame(seenAt(700, 600), between);
}

TEST_F(World, TheWheelZoomsAboutThePointerWithinLimits) {
    Point pointer{300, 400}, held = seenAt(300, 400);
    for (int i = 0; i < 40; ++i) wheel(-10, pointer);
    EXPECT_DOUBLE_EQ(world.view().xScale, 3);
    expectSame(seenAt(300, 400), held);
    for (int i = 0; i < 80; ++i) wheel(10, pointer);
    EXPECT_DOUBLE_EQ(world.view().xScale, 0.2);
    expectSame(seenAt(300, 400), held);
}

TEST_F(World, ItsEdgesStopAtTheScreenAndAboveTheBar) {
    world.translateWorkGroup(1e6, 1e6);
    world.restrictToRange();
    EXPECT_NEAR(world.workGroupRange->contentBounds().xMin, screen::L, 1e-6);
    EXPECT_NEAR(world.workGroupRange->contentBounds().yMin, screen::T, 1e-6);
    world.translateWorkGroup(-1e7, -1e7);
    world.restrictToRange();
    EXPECT_NEAR(world.workGroupRange->contentBounds().xMax, screen::R, 1e-6);
    EXPECT_NEAR(world.workGroupRange->contentBounds().yMax, screen::B - 318, 1e-6);
}

TEST_F(World, UndoBringsTheOldViewBack) {
    world.resetWorkGroup({-300, 200, 0, 2, 2});
    int zooms = 0;
    world.onZoomed = [&] { ++zooms; };
    world.transitionWorkGroupBeforeUndoRedo(start);
    ticks(5);
    EXPECT_NE(world.view(), start);
    ticks(6);
    EXPECT_EQ(world.view(), start);
    zooms = 0;
    world.transitionWorkGroupBeforeUndoRedo(start);
    ticks(2);
    EXPECT_EQ(zooms, 0);
}

// In preview mode the world lies in a picture of the screen, and hands feel no difference.
TEST_F(World, APreviewStaysWhereTheWorldWas) {
    EXPECT_EQ(world.getWorkGroupPinchOffset(), Point{});
    Point middle = seenAt(screen::CX, screen::CY);
    world.switchToPreviewMode();
    ASSERT_NE(world.workGroup->parent(), layer);
    const Point offset = world.getWorkGroupPinchOffset();
    expectSame(offset, {screen::CX, screen::CY});
    expectSame(seenAt(screen::CX - offset.x, screen::CY - offset.y), middle);
    wheel(10, {screen::CX, screen::CY});
    expectSame(seenAt(screen::CX - offset.x, screen::CY - offset.y), middle);
    world.translateWorkGroup(1e6, 0);
    world.restrictToRange();
    EXPECT_NEAR(world.workGroupRange->contentBounds().xMin + offset.x, screen::L, 1e-6);

    const Point place = world.workGroup->position() + offset;
    world.switchToNormalMode();
    expectSame(world.workGroup->position(), place);
    EXPECT_EQ(layer->indexOf(world.workGroup), 2);
}

TEST_F(World, FitsAPieceIntoABox) {
    struct Case {
        platform::Bounds seen;
        double scale, mostScale, wanted;
    };
    for (const Case& each : {Case{{0, 0, 100, 100, false}, 2, 2, 2},        // small: stays as large as it is
                             Case{{0, 0, 100, 100, false}, 2, 1, 1},        // or is never larger than the machine
                             Case{{0, 0, 2000, 500, false}, 1, 1, 0.5}}) {  // large: as wide as the box
        for (const Point place : {Point{screen::CX, screen::CY}, Point{300, 400}}) {
            world.resetWorkGroup({50, 60, 0, each.scale, each.scale});
            Point middle = seenAt(each.seen.centre().x, each.seen.centre().y);
            world.resetWorkGroup(
                world.getAdjustWorkGroupTransformInPlayMode(each.seen, {1000, 1000}, each.mostScale, place));
            EXPECT_DOUBLE_EQ(world.view().xScale, each.wanted);
            expectSame(seenAt(place.x, place.y), middle);
        }
    }
}

// The world is far larger than the screen, so it takes a long way to carry it past one of its edges.
TEST_F(World, AWayThatLeavesNothingToSeeIsNotGone) {
    const platform::Bounds seen = screen::SCREEN_BOUNDS, range = world.workGroupRange->contentBounds();
    struct Case {
        Point way;
        bool toEdge;
        Point wanted;
    };
    for (const Case& each : {Case{{300, -200}, true, {300, -200}}, Case{{1e6, 40}, false, {0, 40}},
                             Case{{1e6, 40}, true, {seen.xMax - range.xMin, 40}},
                             Case{{-5, -1e6}, true, {-5, seen.yMin - range.yMax}}})
        expectSame(world.clampTranslate(each.way, seen, each.toEdge), each.wanted);
}

}  // namespace
