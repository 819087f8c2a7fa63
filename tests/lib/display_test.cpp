/*
 * Builds small object trees on the shared stage, calls a display helper and compares the
 * positions, scales or child counts that result. The fixture gives each stage test a group called
 * root and empties the stage afterwards, so no object stays behind for the next test; the camera
 * fixture adds a layer with one object to follow. Frames pass when a test ticks the loop or calls
 * enterFrame, and fingers are events sent through the shared touch dispatcher.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "lib/graphics/debug_display.h"
#include "lib/graphics/display_ext.h"
#include "lib/graphics/mod_color.h"
#include "lib/graphics/paint.h"
#include "lib/screen.h"
#include "lib/spare/camera_draggable.h"
#include "lib/spare/magnet.h"
#include "lib/spare/mtouch_dragger.h"
#include "lib/spare/toast.h"
#include "lib/system/timer_manager.h"
#include "lib/system/transition_manager.h"
#include "platform/input/touch.h"
#include "platform/program/loop.h"

using namespace lib;
using platform::make;
using platform::Rect;
using platform::stage;

namespace {

class DisplayTest : public testing::Test {
protected:
    ~DisplayTest() override { stage()->removeChildren(); }
    Ref<Group> root = stage()->add<Group>();
};

// Three points that are not on one line settle a flat affine map, so equal images here mean equal
// matrices up to rounding.
void expectSamePicture(const platform::Matrix& actual, const platform::Matrix& expected) {
    for (Point p : {Point{0, 0}, Point{10, 0}, Point{0, 10}}) {
        EXPECT_NEAR(actual.apply(p).x, expected.apply(p).x, 1e-9);
        EXPECT_NEAR(actual.apply(p).y, expected.apply(p).y, 1e-9);
    }
}

TEST_F(DisplayTest, AnObjectStaysOnTheScreenInItsNewGroup) {
    struct Case {
        const char* what;
        double oldScaleX, oldRotation, newScaleX, newScaleY, newRotation;
    };
    // Within a group both scales have the same size and differ at most in sign. Uneven scales
    // combined with a rotation would shear the box, which position, scale and rotation in the new
    // group could not express.
    const Case cases[] = {{"plain", 0.5, 0, 1, 1, 0},
                          {"turned", 1, 30, 2, 2, 50},
                          {"out of a mirrored group", -1, 30, 1, 1, 0},
                          {"into a mirrored group", 1, 0, -1, 1, 45}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Ref<Group> from = newSubGroup(root), to = newSubGroup(root);
        from->setPosition(100, 50);
        from->setScale(c.oldScaleX, std::abs(c.oldScaleX));
        from->setRotation(c.oldRotation);
        to->setPosition(-20, 10);
        to->setScale(c.newScaleX, c.newScaleY);
        to->setRotation(c.newRotation);
        auto box = from->add<Rect>(7, 3, 20, 10);
        box->setScale(2, 2);
        box->setRotation(400);
        platform::Matrix before = box->contentMatrix();
        changeParent(box, to);
        EXPECT_EQ(box->parent(), to);
        expectSamePicture(box->contentMatrix(), before);
    }
}

// The scale becomes 2 * 0.5 = 1 because the new group is unscaled. The rotation stays 730, two
// turns and 10 degrees; an angle taken back out of a matrix would be 10 and look the same.
TEST_F(DisplayTest, ChangingTheParentKeepsFullTurns) {
    Ref<Group> from = newSubGroup(root), to = newSubGroup(root);
    from->setScale(0.5, 0.5);
    auto box = from->add<Rect>(20, 10);
    box->setScale(2, 2);
    box->setRotation(730);
    changeParent(box, to);
    EXPECT_NEAR(box->xScale(), 1, 1e-12);
    EXPECT_NEAR(box->rotation(), 730, 1e-9);
}

TEST_F(DisplayTest, TellsHowOthersAreTurnedAndScaledFromHere) {
    Ref<Group> group = newSubGroup(root);
    group->setRotation(30);
    group->setScale(2, -2);
    auto box = group->add<Rect>(10, 10), other = root->add<Rect>(10, 10);
    box->setRotation(15);
    other->setRotation(100);
    EXPECT_EQ(getLocalRotation(box, other), 55);
    // The box is turned by 30 + 15 = 45 in all, so it sees the other at 100 - 45 = 55. The delta
    // leaves out the box's own 15: 15 - 70 = -55 is its turn as seen from the other.
    EXPECT_EQ(getLocalRotationDelta(other, box), -70);
    EXPECT_EQ(getLocalScale(box, other).y, -0.5);
    EXPECT_EQ(absGetWorldScale(box).y, 2);
}

TEST_F(DisplayTest, CentresAGroupOnWhatItShows) {
    Ref<Group> group = newSubGroup(root);
    group->setPosition(10, 10);
    auto box = group->add<Rect>(100, 40, 20, 20);
    auto empty = group->add<Group>();
    Point seen = getWorldPosition(box);
    // The group moves to the box's centre, (10 + 100, 10 + 40), and the box moves back by as much,
    // so nothing shifts on the screen. The empty child neither pulls the centre nor is moved
    // along.
    resetGroupCenter(group);
    EXPECT_EQ(getWorldPosition(box), seen);
    EXPECT_EQ(group->position(), (Point{110, 50}));
    EXPECT_EQ(empty->position(), (Point{0, 0}));
    centeringTranslateTo(group, 5, 6);
    EXPECT_EQ(getWorldPosition(box), (Point{5, 6}));
}

TEST_F(DisplayTest, FitsIntoABox) {
    struct Case {
        double width, height;
        Zoom mode;
        double x, y;
    };
    // The box is 200 by 100. A 100 by 100 target gives the ratios 0.5 and 1: letterBox takes the
    // smaller, zoomEven the larger. At 400 by 400 they are 2 and 4: clamp leaves a box that
    // already fits at 1, zoomStretch uses each ratio on its own axis.
    const Case cases[] = {{100, 100, Zoom::letterBox, 0.5, 0.5}, {100, 100, Zoom::zoomEven, 1, 1},
                          {400, 400, Zoom::clamp, 1, 1},         {400, 400, Zoom::zoomStretch, 2, 4},
                          {100, 400, Zoom::clampToWidth, 0.5, 0.5}, {100, 400, Zoom::zoomToHeight, 4, 4}};
    for (const Case& c : cases) {
        auto box = root->add<Rect>(200, 100);
        zoomObject(box, c.width, c.height, c.mode);
        EXPECT_EQ(box->xScale(), c.x) << static_cast<int>(c.mode);
        EXPECT_EQ(box->yScale(), c.y) << static_cast<int>(c.mode);
    }
}

TEST_F(DisplayTest, AMagnetPutsThingsAtEdges) {
    screen::SCREEN_BOUNDS = {-100, 0, 900, 600, false};
    auto box = root->add<Rect>(100, 40), other = root->add<Rect>(500, 500, 200, 100);
    box->setAnchor(0, 1);
    root->setPosition(7, 7);
    Ref<platform::Container> frame = stage()->add<platform::Container>(400, 300);
    auto direct = stage()->add<Rect>(100, 40), inner = frame->add<Rect>(100, 40);
    const struct {
        DisplayObject* object;
        const char* name;
        double first, second;
        const DisplayObject* reference;
        Point middle;  // in the parent
    } cases[] = {{direct, "left", 10, 0, nullptr, {-40, 0}},    {direct, "bottom", 10, 0, nullptr, {-40, 570}},
                 {direct, "topRight", 5, 10, nullptr, {840, 25}}, {direct, "center", 1, 2, nullptr, {401, 302}},
                 {inner, "bottomRight", 5, 10, nullptr, {140, 125}}, {inner, "topCenter", 0, 0, nullptr, {0, -130}},
                 {box, "right", 10, 0, other, {540, -20}},      {box, "centerLeft", 0, 10, other, {460, 500}}};
    // The rows build on each other, as an object keeps the coordinate that a one-sided name leaves
    // alone: "left" gives x = -100 + 10 + 50 = -40, then "bottom" changes only y, to 600 - 10 - 20
    // = 570. In a two-part name the first number is for the vertical side: "topRight" with 5 and
    // 10 gives y = 0 + 5 + 20 and x = 900 - 10 - 50.
    for (const auto& each : cases) {
        magnet::alignTo(each.name, each.object, each.first, each.second, each.reference);
        EXPECT_EQ(each.object->boundsInParent().centre(), each.middle) << each.name;
    }
    EXPECT_THROW(magnet::alignTo("somewhere", box), std::invalid_argument);
    // The container's own coordinates start at its middle, so its left edge is -200 and its lower
    // edge 150. The fourth margin gives -200 + 40, the third 150 - 30.
    magnet::snapToParent(inner, 10, 20, 30, 40);
    EXPECT_EQ(inner->boundsInParent().xMin, -160);
    EXPECT_EQ(inner->boundsInParent().yMax, 120);
    screen::measure();
}

TEST_F(DisplayTest, ComesIntoSightOneByOne) {
    TimerManager timerMgr;
    TransitionManager transMgr;
    auto maker = [&]() -> Ref<DisplayObject> { return root->add<Rect>(10, 10); };
    // The first maker runs within the call and its object starts invisible; the next runs while
    // the loop ticks. The null entry ends the list, so the maker behind it adds nothing.
    delayLoad(timerMgr, transMgr, {maker, maker, nullptr, maker});
    EXPECT_EQ(root->numChildren(), 1);
    EXPECT_EQ(root->child(0)->alpha(), 0);
    for (int i = 0; i < 40; ++i) platform::loop().tick();
    EXPECT_EQ(root->numChildren(), 2);
    EXPECT_EQ(root->child(1)->alpha(), 1);
}

TEST_F(DisplayTest, ANewToastTakesTheOldOnesPlace) {
    const int before = stage()->numChildren();
    toast::show("one", {toast::Duration::shortly});
    toast::show("two", {toast::Duration::shortly, toast::Gravity::top});
    EXPECT_EQ(stage()->numChildren(), before + 1);
    EXPECT_NEAR(stage()->child(before)->contentBounds().yMin, screen::T + 16, 1e-6);
    for (int i = 0; i < 95; ++i) platform::loop().tick();
    EXPECT_EQ(stage()->numChildren(), before);
}

TEST_F(DisplayTest, AGradientRunsFromColourToColour) {
    auto box = root->add<Rect>(10, 10);
    fillWithPaintTable(box, {.gradient = Gradient{{1, 0, 0, 1}, {0, 0, 1, 1}, 180}, .color = Color{}});
    // A pixel takes four bytes, red at 0 and blue at 2, and last is where the first row's final
    // pixel begins. The angle of 180 reverses the run, so the row starts blue and ends red.
    const auto pixels = platform::readPixels(box->fill().texture());
    const int last = (box->fill().texture()->pixelWidth() - 1) * 4;
    EXPECT_EQ(pixels[0], 0);
    EXPECT_EQ(pixels[2], 255);
    EXPECT_EQ(pixels[last], 255);
    EXPECT_EQ(pixels[last + 2], 0);
}

TEST_F(DisplayTest, PanelsSlideInAndOutInTurn) {
    auto panel = root->add<Rect>(10, 10);
    TransitionManager transMgr;
    Slide in{{{platform::Field::x, 100}}, &transMgr}, out{{{platform::Field::x, 0}}};
    EXPECT_TRUE(objectTransIn(panel, in));
    EXPECT_FALSE(objectTransIn(panel, in));
    EXPECT_EQ(transMgr.goingOn(), 1);
    EXPECT_TRUE(objectTransOut(panel, out));
    EXPECT_FALSE(objectTransOut(panel, out));
    auto other = root->add<Rect>(10, 10);
    EXPECT_TRUE(objectTransOut(other, out));
}

TEST_F(DisplayTest, AFailedCallLeavesNothingOnTheStage) {
    int before = stage()->numChildren();
    std::string message;
    // The first new child goes in at index 0, below root. Cutting the stage back to its old length
    // would remove root and keep the rectangle, so root's parent is checked as well as the count.
    EXPECT_FALSE(trycallDisplayFunction(
        [] {
            stage()->insert(0, make<Rect>(10, 10));  // below what was there
            stage()->add<Group>()->add<Rect>(10, 10);
            throw std::runtime_error("bad part");
        },
        &message));
    EXPECT_EQ(message, "bad part");
    EXPECT_EQ(stage()->numChildren(), before);
    EXPECT_EQ(root->parent(), stage());
    EXPECT_TRUE(trycallDisplayFunction([] { stage()->add<Rect>(10, 10); }));
    EXPECT_EQ(stage()->numChildren(), before + 1);
}

TEST_F(DisplayTest, MarksGoByThemselves) {
    int before = stage()->numChildren();
    rangeDisplay({100, 100, 400, 200, false}, 50);
    pointDisplay({500, 150}, 50);
    valueDisplay("0.5", {600, 150}, 50);
    debugDrawMesh(Poly({{0, 0}, {50, 0}, {0, 50}}), 50);
    EXPECT_EQ(stage()->numChildren(), before + 4);
    for (int i = 0; i < 6; ++i) platform::loop().tick();
    EXPECT_EQ(stage()->numChildren(), before);
}

TEST_F(DisplayTest, ABlockedGroupTakesTaps) {
    auto box = root->add<Rect>(300, 300, 100, 100);
    int taps = 0;
    box->listen<platform::TapEvent>(&taps, [&] { return ++taps > 0; });
    auto tap = [] {
        platform::TapEvent event;
        event.x = event.y = 300;
        return platform::touches().dispatchTap(event);
    };
    tap();
    addTapBlocker(root);
    addTapBlocker(root);
    EXPECT_EQ(root->numChildren(), 2);
    // The box's listener returns true as well, so this alone does not show who took the tap. The
    // final count does: 2 for three taps.
    EXPECT_TRUE(tap());
    removeTapBlocker(root);
    tap();
    EXPECT_EQ(taps, 2);
}

TEST_F(DisplayTest, CancelReachesTheInnermostFirst) {
    Ref<Group> inner = newSubGroup(root);
    auto box = inner->add<Rect>(10, 10);
    std::string order;
    auto listen = [&](DisplayObject* object, const char* name) {
        object->listen<platform::TouchEvent>(&order, [&order, name](platform::TouchEvent& event) {
            if (event.phase == platform::TouchPhase::cancelled) order += name;
        });
    };
    listen(root, "root ");
    listen(box, "box ");
    // The walk goes down through inner, which has no listener, before root gets its turn.
    // removeAllEvent also clears the listeners below root, so the second cancel adds nothing.
    cancelAllTouchEvent(root);
    EXPECT_EQ(order, "box root ");
    removeAllEvent(root);
    cancelAllTouchEvent(root);
    EXPECT_EQ(order, "box root ");
}

TEST(Colours, ComeFromTexts) {
    EXPECT_EQ(HC("#ff0000"), (Color{1, 0, 0, 1}));
    EXPECT_EQ(HC("#ffffff33").a, 0.2f);
    EXPECT_EQ(HC("#1d8ff900").a, 0);
    EXPECT_EQ(HC("# ff 00 00"), HC("#ff0000"));
    EXPECT_EQ(mod_color::fromHex2("#1d8ff900").g, 0x8f);
    EXPECT_EQ(mod_color::fromRGB(255, 0, 51), (Color{1, 0, 0.2f, 1}));
    EXPECT_THROW(mod_color::fromRGB(256, 0, 0), std::out_of_range);
    // Missing digits are filled up with f: abc is read as ab, cf and ff, not as the short form
    // aabbcc.
    EXPECT_EQ(HC("abc"), (Color{0xab / 255.f, 0xcf / 255.f, 1, 1}));
}

// ---- Camera ----

class CameraTest : public DisplayTest {
protected:
    Ref<Group> layer = newSubGroup(root);
    Ref<Rect> marble = layer->add<Rect>(10, 10);
    Camera camera{root};
    // The marble sits at 0 and the camera at x = 100, so the layer has 100 to travel, and each
    // frame covers 0.08 of what is left.
    CameraTest() {
        camera.addLayer("workGroup", layer);
        camera.setPosition(100, 0);
        camera.canTrack = true;
        camera.faceTo(marble, 0.08);
    }
};

TEST_F(CameraTest, CoversAPartOfTheWayEachFrame) {
    camera.startUpdate();
    // A second start must not add a second update per tick, or the first tick would already reach
    // 15.36. The way goes 100 * 0.08 = 8, then 8 + 92 * 0.08 = 15.36.
    camera.startUpdate();
    platform::loop().tick();
    EXPECT_NEAR(layer->x(), 8, 1e-9);
    platform::loop().tick();
    EXPECT_NEAR(layer->x(), 15.36, 1e-9);
    camera.stopUpdate();
    platform::loop().tick();
    EXPECT_NEAR(layer->x(), 15.36, 1e-9);
}

TEST_F(CameraTest, GlidesFromOneFocusToTheNext) {
    auto next = layer->add<Rect>(50, 0, 10, 10);
    int taken = 0;
    camera.setFocusNow(nullptr);
    camera.setFocus(marble, 0.08, [&] { ++taken; });
    EXPECT_EQ(taken, 1);
    camera.setFocus(next);
    EXPECT_EQ(camera.getFocusObject(), next);
    camera.enterFrame();
    // The layer now heads for 100 - 50 = 50 and covers 0.08 of that; still aiming at the marble it
    // would move by 8.
    EXPECT_NEAR(layer->x(), 4, 1e-9);
}

TEST_F(CameraTest, ClosesTheLastGapAtOnce) {
    int completed = 0;
    camera.onFaceToComplete = [&] { ++completed; };
    layer->setPosition(98, 0);
    camera.enterFrame();
    EXPECT_NEAR(layer->x(), 98.16, 1e-9);  // exactly 2 away is still on the way
    EXPECT_EQ(completed, 0);
    // The gap is now 1.84, less than 2, so the layer jumps the rest and reports completion.
    camera.enterFrame();
    EXPECT_NEAR(layer->x(), 100, 1e-9);
    EXPECT_EQ(completed, 1);
}

TEST_F(CameraTest, LayersFollowByTheirOwnRules) {
    Ref<Group> half = newSubGroup(root), still = newSubGroup(root), zoomed = newSubGroup(root);
    Ref<Group> locked = newSubGroup(zoomed);
    zoomed->setScale(2, 2);
    camera.addLayer("half", half, {.moveRatioX = 0.5});
    camera.addLayer("still", still, {.moveRatioX = 0, .moveRatioY = 0});
    camera.addLayer("locked", locked, {.lockX = true});
    // Movement is multiplied by the layer's ratio, 1 where none is given. zoomed doubles what is
    // in it, so locked needs 5 of its own units to move by 10.
    camera.viewTracking(10, 10);
    EXPECT_EQ(half->position(), (Point{5, 10}));
    EXPECT_EQ(still->position(), (Point{0, 0}));
    EXPECT_EQ(locked->position(), (Point{0, 5}));  // in the units of its own group
}

TEST_F(CameraTest, ZoomsAboutAPointUntilItIsThere) {
    Ref<Group> half = newSubGroup(root);
    camera.addLayer("half", half, {.scaleRatio = 0.5});
    layer->setPosition(20, 0);
    camera.canTrack = false;
    int completed = 0;
    EXPECT_FALSE(camera.scale("nobody", 2));
    EXPECT_TRUE(camera.scale("workGroup", 2, Point{50, 10}, 0.5, [&] { ++completed; }));
    const Point seen = layer->contentToLocal({50, 10});
    camera.enterFrame();
    EXPECT_NEAR(layer->xScale(), 1.5, 1e-9);
    EXPECT_NEAR(half->xScale(), 1.25, 1e-9);
    // Halving the gap 21 times leaves about 5e-7, more than the 1e-9 allowed below, so the last
    // bit has to be closed in one step, and the callback runs just once.
    for (int i = 0; i < 20; ++i) camera.enterFrame();
    EXPECT_EQ(completed, 1);
    EXPECT_NEAR(layer->xScale(), 2, 1e-9);
    EXPECT_NEAR(layer->localToContent(seen).x, 50, 1e-9);
    EXPECT_NEAR(camera.world2Screen(seen.x, seen.y, "workGroup").y, 10, 1e-9);
    EXPECT_NEAR(camera.screen2World(50, 10, "workGroup").x, seen.x, 1e-9);
}

TEST_F(CameraTest, ShiftsAsideWithinItsBoundary) {
    camera.moveToxMin(100);
    EXPECT_EQ(root->x(), 0);
    // Without a boundary the call above did nothing. With one, root and the layer move by the same
    // amount in opposite directions, so the layer keeps its place on the stage.
    camera.setBoundary({0, 0, 1000, 10, false});
    camera.moveToxMin(100);
    EXPECT_EQ(root->x(), 840);
    EXPECT_EQ(layer->x(), -840);
    camera.moveToxMax(100);
    EXPECT_EQ(layer->x(), 0);
}

TEST_F(CameraTest, AFingerDragsTheView) {
    Ref<Group> view = stage()->add<Group>();
    Camera followed(view);
    auto ground = view->add<Rect>(100, 100, 200, 200);
    followed.addLayer("ground", view->add<Group>());
    camera_draggable::draggable(followed, ground, {.right = 110}, {100, 100});
    platform::DisplayObject* handle = followed.getFocusObject();
    ASSERT_TRUE(handle);
    auto finger = [&](platform::TouchPhase phase, double x, double y) {
        platform::TouchEvent event;
        event.phase = phase;
        event.id = 5;
        event.x = x;
        event.y = y;
        platform::touches().dispatch(event);
    };
    finger(platform::TouchPhase::began, 100, 100);
    finger(platform::TouchPhase::moved, 95, 120);
    // The handle moves against the finger: 5 to the left and 20 down turn (100, 100) into (105,
    // 80). The next move would bring x to 195, but the right limit holds it at 110.
    EXPECT_EQ(handle->position(), (Point{105, 80}));
    finger(platform::TouchPhase::moved, 5, 120);
    EXPECT_EQ(handle->position(), (Point{110, 80}));
    finger(platform::TouchPhase::ended, 5, 120);
    finger(platform::TouchPhase::moved, 50, 50);
    EXPECT_EQ(handle->position(), (Point{110, 80}));
    Ref<platform::DisplayObject> kept(handle);
    followed.removeSelf();
    EXPECT_TRUE(kept->isRemoved());
    EXPECT_TRUE(view->isRemoved());
    followed.enterFrame();
}

TEST_F(DisplayTest, ADraggedObjectStaysUnderItsFinger) {
    root->setScale(2, 2);
    auto first = root->add<Rect>(50, 50, 20, 20), second = root->add<Rect>(100, 50, 20, 20);
    MTouchDragger dragger;
    std::string told;
    dragger.onDrag.add([&](platform::TouchEvent& event) {
        told += event.phase == platform::TouchPhase::ended ? 'e' : event.phase == platform::TouchPhase::began ? 'b' : 'm';
    });
    dragger.addObject(first);
    dragger.addObject(second);
    auto finger = [&](platform::TouchId id, platform::TouchPhase phase, double x, double y) {
        platform::TouchEvent event;
        event.phase = phase;
        event.id = id;
        event.x = x;
        event.y = y;
        platform::touches().dispatch(event);
    };
    using enum platform::TouchPhase;
    finger(1, began, 100, 100);
    finger(2, began, 200, 100);
    finger(1, moved, 110, 130);
    finger(2, moved, 180, 100);
    // root is scaled by 2, so a finger's way counts half in its units: 10 and 30 become 5 and 15.
    EXPECT_EQ(first->position(), (Point{55, 65}));
    EXPECT_EQ(second->position(), (Point{90, 50}));
    finger(1, cancelled, 110, 130);
    dragger.removeObject(second);
    finger(2, moved, 0, 0);
    EXPECT_EQ(second->position(), (Point{90, 50}));
    // After the two moves only an e follows: an event passed on as cancelled would have written m,
    // and the move after removeObject writes nothing.
    EXPECT_EQ(told, "bbmme");
}

TEST_F(CameraTest, StandsStillWhenItShould) {
    // A free camera would move the layer by 8 in the first frame. Three things hold it in turn:
    // checkCanTrack answering true, which here means stand still, canTrack being false, and a
    // focus that has left the tree.
    camera.checkCanTrack = [] { return true; };
    camera.enterFrame();
    camera.checkCanTrack = nullptr;
    camera.canTrack = false;
    camera.enterFrame();
    camera.canTrack = true;
    marble->removeSelf();
    camera.enterFrame();
    EXPECT_EQ(layer->x(), 0);
}

}  // namespace
