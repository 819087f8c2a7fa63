/*
 * Moves objects by one, two or three simulated fingers and checks where they end up and what the
 * handlers were told. The Pinch fixture covers panning, zooming and turning, Drag covers
 * single-finger components, tabs and an endless row. PullBody drags physics bodies that lie in a
 * group of half size, so a place at 600 in the group is at 300 on the screen. The physics world is
 * shared, and PullBody sets it up before each test and clears it afterwards.
 */
#include "lib/physics/physic_helper.h"
#include "lib/physics/physic_mtouch_dragger.h"
#include "lib/screen.h"
#include "lib/spare/tab_control.h"
#include "lib/ui/component/draggable.h"
#include "lib/ui/component/endless_moving.h"
#include "lib/ui/component/pinch_zoom_rotate2.h"
#include "platform/input/touch_input.h"
#include "support/finger.h"

using namespace lib;
using platform::Group;
using platform::Point;
using platform::Rect;
using platform::Ref;
using platform::TouchEvent;

namespace {

class Pinch : public OnStage {
protected:
    // A bench of 1000 by 1000 at 500, 500, and the world on it, in a group of half the size.
    PinchZoomRotate* pinch(PinchZoomRotate::Params params = {}) {
        bench = show<Rect>(500, 500, 1000, 1000);
        auto half = show<Group>();
        half->setScale(0.5, 0.5);
        world = half->add<Group>();
        // The fingers are heard on the bench, while the world group is what moves. The group is
        // empty and has no area of its own that could be touched.
        params.touch = bench;
        params.onMoved = [this](TouchEvent& event, PinchZoomRotate&) { moved = {event.dx, event.dy}; };
        params.onScaled = [this](TouchEvent& event, PinchZoomRotate&) { scaled = event.dScale; };
        return Component::add<PinchZoomRotate>(world.get(), params);
    }
    Ref<Rect> bench;
    Ref<Group> world;
    Point moved;
    double scaled = 0;
};

// The fingers start 200 apart about x 500. Moving one by 10 shifts their middle by 5 on the
// screen, which is 10 in the group of half size, and widens the gap from 200 to 210, a factor of
// 1.05.
TEST_F(Pinch, OneFingerDoesNothingTwoPanAndZoom) {
    PinchZoomRotate* gesture = pinch({.scaleRange = ScaleRange{0.2, 3}});
    finger.down(400, 500);
    finger.by(10, 0);
    EXPECT_EQ(world->position(), Point{});
    finger.by(-10, 0);
    second.down(600, 500);
    Point held = world->contentToLocal({505, 500});
    second.by(10, 0);
    EXPECT_EQ(moved, (Point{10, 0}));  // 5 units on the screen
    EXPECT_DOUBLE_EQ(scaled, 1.05);
    EXPECT_DOUBLE_EQ(world->xScale(), 1.05);
    EXPECT_NEAR(world->contentToLocal({505, 500}).x, held.x - 10, 1e-9);  // moved, then zoomed about the centre

    second.by(40, 0);  // a jump: pans, does not zoom
    EXPECT_DOUBLE_EQ(world->xScale(), 1.05);
    EXPECT_EQ(moved, (Point{40, 0}));

    // At the upper limit a wider gap no longer zooms, and the handler is told the factor that was
    // applied, 1, rather than that of the fingers.
    world->setScale(3, 3);
    second.by(5, 0);
    EXPECT_DOUBLE_EQ(world->xScale(), 3);
    EXPECT_DOUBLE_EQ(scaled, 1);

    // With one finger left the world stands still, but the finger is still counted until it is
    // lifted or cancelled.
    Point before = world->position();
    second.up();
    finger.by(20, 20);
    EXPECT_EQ(world->position(), before);
    EXPECT_EQ(gesture->getFingersCount(), 1);
    finger.cancel();
    EXPECT_EQ(gesture->getFingersCount(), 0);
}

// Each finger puts one dot on the stage, so the count is taken before the first press. Disabling
// with three fingers down has to remove the dots and give up the finger's focus as well, or later
// touches would still go to a gesture that is switched off.
TEST_F(Pinch, CancelAndDisableLeaveNoDots) {
    PinchZoomRotate* gesture = pinch();
    int objects = platform::stage()->numChildren();
    Finger third{3};
    finger.down(300, 300);
    second.down(500, 300);
    third.down(700, 300);
    EXPECT_EQ(platform::stage()->numChildren(), objects + 3);
    gesture->disable();
    EXPECT_EQ(platform::stage()->numChildren(), objects);
    EXPECT_FALSE(platform::touches().focus(1));
}

TEST_F(Pinch, APieceInTheHandTurnsAboutItself) {
    auto piece = show<Rect>(500, 500, 600, 600);
    std::string told;
    Component::add<PinchZoomRotate2>(piece.get(), {
        .shape = [](Point at) { return at.x < 650; },
        .scaleRange = ScaleRange{0.5, 1.25},
        .onFingers = [&](int fingers) { told += std::to_string(fingers); },
        .onEnded = [&] { told += "e"; },
        .onScaleEnded = [&] { told += "s"; },
    });
    // The shape is asked in screen coordinates: x 700 lies on the piece, which reaches from 200 to
    // 800, but is not below 650.
    EXPECT_FALSE(finger.down(700, 500));
    finger.up();
    finger.down(400, 500);
    finger.by(10, 5);
    EXPECT_EQ(piece->position(), (Point{510, 505}));
    finger.by(-10, -5);
    second.down(600, 500 + 0);
    double radians = 10 * std::numbers::pi / 180;
    // One finger goes 10 degrees round the piece's centre and the other stays, so the piece turns
    // by the mean, 5. Both are still 100 from the centre, so the scale stays at 1, although the
    // gap between them has shrunk from 200 to about 199.2.
    second.to(500 + 100 * std::cos(radians), 500 + 100 * std::sin(radians));
    EXPECT_NEAR(piece->rotation(), 5, 1e-9);
    EXPECT_NEAR(piece->xScale(), 1, 1e-9);
    EXPECT_EQ(piece->position(), (Point{500, 500}));
    // A finger far out asks for more than the range allows, and the scale stops at 1.25.
    second.to(1000, 500);
    EXPECT_DOUBLE_EQ(piece->xScale(), 1.25);
    second.up();
    Point before = piece->position();
    finger.by(1, 0);
    EXPECT_EQ(piece->position(), before + (Point{1, 0}));
    finger.up();
    // The numbers are told as fingers land; going back from two fingers to one adds no "1". The
    // press that was refused left no trace either.
    EXPECT_EQ(told, "12see");
}

// ---- One finger ----

class Drag : public OnStage {};

// In a group of double size 20 units on the screen are 10 for the tip. An event with the second
// finger's id, handed in directly, makes the component follow that finger, and the first one is
// ignored from then on. The second finger's own position is set to match the event, so its next
// step counts from there.
TEST_F(Drag, FollowsTheFingerThatCameLast) {
    auto group = show<Group>();
    group->setScale(2, 2);
    auto tip = group->add<Rect>(100, 100, 50, 50);
    auto* drag = Component::add<Draggable>(tip.get(), {});
    finger.down(200, 200);
    finger.by(20, 0);
    EXPECT_EQ(tip->position(), (Point{110, 100}));
    TouchEvent elsewhere;
    elsewhere.id = second.id;
    elsewhere.x = 900;
    drag->touch(elsewhere);
    second.at = {900, 0};
    finger.by(50, 50);
    EXPECT_EQ(tip->position(), (Point{110, 100}));
    second.by(0, 20);
    EXPECT_EQ(tip->position(), (Point{110, 110}));
    drag->cancel();
    second.by(0, 20);
    EXPECT_EQ(tip->position(), (Point{110, 110}));
}

// Each entry reads new tab, "<", previous tab, with "p" for a choice that no finger made, followed
// by the two other tabs in brackets. The first entry has no previous tab. Choosing the tab that is
// already chosen tells nothing, which is why the second selectTab call leaves no entry.
TEST_F(Drag, TabsHaveExactlyOneChoice) {
    auto bar = show<Group>();
    for (int i = 0; i < 3; ++i) bar->add<Rect>(100 + 100 * i, 100, 100, 100)->name = std::to_string(i);
    std::string told;
    auto* tabs = Component::add<TapControl>(bar.get(), {
        .onTriggered = [&](auto* tab, auto* before, bool isFake) {
            told += tab->name + "<" + (before ? before->name : "") + (isFake ? "p " : " ");
            return true;
        },
        .otherTabsCall = [&](auto* tab, auto*) { told += "(" + tab->name + ")"; },
    });
    EXPECT_TRUE(finger.down(100, 100));
    finger.up();
    finger.down(300, 100);
    finger.up();
    tabs->selectTab(bar->child(1));
    tabs->selectTab(bar->child(1));
    EXPECT_EQ(told, "0<p (1)(2)2<0 (0)(1)1<2p (0)(2)");
}

// The tiles are 2048 wide and start edge to edge. In 1000 ticks at speed 8 the row travels 8000
// units, more than its whole length of 6144, so tiles have to be moved round to the other end.
TEST_F(Drag, AnEndlessRowClosesUpWithoutGaps) {
    auto row = show<Group>();
    for (int i = 0; i < 3; ++i) row->add<Rect>(1024 * (2 * i + 1), 500, 2048, 100);
    Component::add<EndlessMoving>(row.get(), {.speed = 8});
    ticks(1000);
    std::vector<double> edges;
    for (int i = 0; i < 3; ++i) edges.push_back(row->child(i)->contentBounds().xMin);
    // Tiles that were moved round are no longer in the order of their child index, so the edges
    // are sorted before the gaps are measured.
    std::sort(edges.begin(), edges.end());
    // The leftmost tile has to cover the screen's left edge, and may lie at most one width and one
    // step beyond it.
    EXPECT_LE(edges[0], screen::L);
    EXPECT_GE(edges[0], screen::L - 2048 - 8);
    EXPECT_NEAR(edges[1] - edges[0], 2048, 1e-6);
    EXPECT_NEAR(edges[2] - edges[1], 2048, 1e-6);
}

// ---- Bodies ----

class PullBody : public OnStage {
protected:
    // Without gravity a body moves through the pull alone, so its resting place can be compared
    // with the target.
    void SetUp() override {
        machine = show<Group>();
        machine->setScale(0.5, 0.5);
        platform::physics().setGravity(0, 0);
        platform::physics().start();
    }
    // The bodies are removed and the usual gravity is put back here because the physics world
    // outlives the fixture, and other tests would otherwise run with these settings.
    void TearDown() override {
        OnStage::TearDown();
        platform::physics().removeEverything();
        platform::physics().pause();
        platform::physics().setGravity(0, 9.8);
    }
    Ref<Group> machine;
};

// On the screen the block reaches from 250 to 350 and from 275 to 325, so a press at 340 misses
// it. The finger's end at 500, 400 is 1000, 800 in the machine. The body is pulled there by the
// simulation, hence the wide tolerance.
TEST_F(PullBody, KeepsTheBodyWhenItSlidesOffTheOutline) {
    auto block = machine->add<Rect>(600, 600, 200, 100);
    platform::physics().addBody(block, platform::BodyType::dynamic);
    PhysicMTouchDragger dragger;
    std::string told;
    // The phase's number picks the letter, so the string depends on the order of the enum. After
    // cancel the finger is still taken, but neither its move nor its release is told, which leaves
    // "bmc".
    dragger.onPMDrag.add([&](TouchEvent& event) { told += "bmec"[static_cast<int>(event.phase)]; });
    dragger.addObject(block);
    EXPECT_FALSE(finger.down(300, 340));  // beside it
    finger.up();
    ASSERT_TRUE(finger.down(300, 300));
    finger.to(500, 400);
    ticks(120);
    EXPECT_NEAR(block->x(), 1000, 20);
    EXPECT_NEAR(block->y(), 800, 20);
    dragger.cancel();
    EXPECT_TRUE(finger.to(100, 100));  // still its finger, but it pulls no more
    ticks(60);
    EXPECT_NEAR(block->x(), 1000, 60);
    finger.up();
    EXPECT_EQ(told, "bmc");
}

// The touches go in through the input layer, so that a press and a release at one spot also make a
// tap. The dragger may hold the finger for the block, but the tap still has to reach the ground.
TEST_F(PullBody, ATapGoesOnToWhatLiesBeneath) {
    auto ground = machine->add<Rect>(600, 600, 800, 800), block = machine->add<Rect>(600, 600, 200, 100);
    platform::physics().addBody(block, platform::BodyType::dynamic);
    PhysicMTouchDragger dragger;
    dragger.addObject(block);
    int taps = 0;
    ground->listen<platform::TapEvent>(this, [&] { ++taps; });
    for (auto phase : {platform::TouchPhase::began, platform::TouchPhase::ended})
        platform::touchInput().finger(phase, 1, 300, 300);
    EXPECT_EQ(taps, 1);
}

TEST_F(PullBody, AHollowOpenToOneSideIsNotOnTheBody) {
    // A U: two walls and a floor.
    auto cup = machine->add<Rect>(600, 600, 200, 200);
    // A box is given by its middle, half its width and half its height. The point 255, 300 on the
    // screen is -90, 0 from the cup's middle and lies in the left wall; 300, 300 is the middle
    // itself, between the walls.
    std::vector<platform::Fixture> walls(3);
    walls[0].box = {-90, 0, 10, 100, 0};
    walls[1].box = {90, 0, 10, 100, 0};
    walls[2].box = {0, 90, 100, 10, 0};
    platform::physics().addBody(cup, platform::BodyType::dynamic, walls);
    EXPECT_TRUE(isOnBody(255, 300, cup));
    EXPECT_FALSE(isOnBody(300, 300, cup));
}

// The body reaches 102 from its middle and the picture 100, so it sticks out by 2 units on each
// side. On the screen that is 0.5 at zoom 0.25 and 4 at zoom 2.
TEST_F(PullBody, APointLiesOnABodyThatIsLargerThanItsPictureAtEveryZoom) {
    auto block = machine->add<Rect>(600, 600, 200, 200);
    std::vector<platform::Fixture> larger(1);
    larger[0].box = {0, 0, 102, 102, 0};
    platform::physics().addBody(block, platform::BodyType::fixed, larger);
    for (double zoom : {0.25, 0.5, 1.0, 2.0}) {
        machine->setScale(zoom, zoom);
        const Point at = block->localToContent({0, 0});
        EXPECT_TRUE(isOnBody(at.x, at.y, block)) << zoom;
    }
}

// These points are in the machine's units, not the screen's. The lower body covers 500 to 700 and
// the upper one 550 to 750, so 640 hits both and 520 just the lower one.
TEST_F(PullBody, AllBodiesUnderAPointAreFound) {
    auto below = machine->add<Rect>(600, 600, 200, 200), above = machine->add<Rect>(650, 600, 200, 200);
    for (auto& body : {below, above}) platform::physics().addBody(body, platform::BodyType::fixed);
    EXPECT_EQ(queryRegion(640, 600).size(), 2u);
    EXPECT_EQ(queryRegion(520, 600), std::vector<platform::DisplayObject*>{below});
}

// Taking the last listener away in the middle of a drag removes the debug dot and makes the
// dragger refuse new presses. The listener has heard the press and nothing more.
TEST_F(PullBody, WithoutItsListenerTheDraggerIsOff) {
    auto block = machine->add<Rect>(600, 600, 200, 100);
    platform::physics().addBody(block, platform::BodyType::dynamic);
    PhysicMTouchDragger dragger;
    dragger.setDebug(true);
    int heard = 0;
    auto listener = dragger.onPMDrag.add([&](TouchEvent&) { ++heard; });
    dragger.addObject(block);
    finger.down(300, 300);
    EXPECT_EQ(platform::stage()->numChildren(), 2) << "the machine and a dot";
    dragger.removeListener(listener);
    EXPECT_EQ(platform::stage()->numChildren(), 1);
    finger.up();
    EXPECT_FALSE(finger.down(300, 300));
    EXPECT_EQ(heard, 1);
}

// A translation given during the pause is kept, not dropped: the block stays at 600 for 60 ticks
// and sets out after resume. The numbers are offsets, so 200, -100 leads from 600, 600 to 800,
// 500.
TEST_F(PullBody, APullRestsAndGoesOn) {
    auto block = machine->add<Rect>(600, 600, 100, 100);
    platform::physics().addBody(block, platform::BodyType::dynamic);
    PhysicObjectTranslator pull(block);
    pull.pause();
    pull.translate(200, -100);
    ticks(60);
    EXPECT_NEAR(block->x(), 600, 1);
    pull.resume();
    ticks(120);
    EXPECT_NEAR(block->x(), 800, 10);
    EXPECT_NEAR(block->y(), 500, 10);
}

// With dotsStay a lifted finger leaves its dot behind, and the dot goes on counting as a finger.
// So one pointer can set two dots, pick up the one at 600 again and drag it to 700, which widens
// the gap from 200 to 300 and gives a scale of 1.5. A double tap clears the dots.
TEST_F(Pinch, OneMousePlaysTwoFingersWithDotsThatStay) {
    auto piece = show<Rect>(500, 500, 600, 600);
    Component::add<PinchZoomRotate2>(piece.get(), {.dotsStay = true});
    for (double x : {400.0, 600.0}) {
        finger.down(x, 500);
        finger.up();
    }
    finger.down(600, 500);  // the second dot again
    finger.to(700, 500);
    EXPECT_DOUBLE_EQ(piece->xScale(), 1.5);
    finger.up();
    platform::TapEvent tap{.x = 700, .y = 500, .numTaps = 2};
    platform::touches().dispatchTap(tap);
    EXPECT_EQ(Component::get<PinchZoomRotate2>(piece.get())->getFingersCount(), 0);
}

}  // namespace
