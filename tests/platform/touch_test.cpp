/*
 * Sends fingers to the stage and compares who hears of them, and in which order. Most tests build
 * tiles that append their name and a letter for the phase to a shared log, and take() returns that
 * log and empties it, so each comparison covers only what happened since the last. Coordinates are
 * centres, so a tile at 0 reaches from -50 to 50.
 */
#include <gtest/gtest.h>

#include "platform/display/shapes.h"
#include "platform/input/touch_input.h"

using namespace platform;

namespace {

struct Touch : testing::Test {
    void TearDown() override {
        // Fingers left down by a test are cancelled while their objects are still on the stage, so
        // the next test starts with none.
        touchInput().cancelAll();
        stage()->removeChildren();
    }
    Ref<Rect> tile(Group* parent, const std::string& name, double x, bool takes = false) {
        auto rect = parent->add<Rect>(100, 100);
        rect->setPosition(x, 0);
        listen(rect, name, takes);
        return rect;
    }
    void listen(DisplayObject* object, const std::string& name, bool takes) {
        object->listen<TouchEvent>(this, [this, name, takes](TouchEvent& event) {
            // The phase's number picks the letter, so the string must keep the order of
            // TouchPhase.
            log += name + "BMEC"[static_cast<int>(event.phase)] + " ";
            return takes;
        });
        object->listen<TapEvent>(this, [this, name](TapEvent& event) { log += name + "tap" + std::to_string(event.numTaps) + " "; });
    }
    std::string take() { return std::exchange(log, ""); }
    std::string log;
};

TEST_F(Touch, GoesThroughAGroupThenToItThenBeneathIt) {
    tile(stage(), "floor", 0);
    auto group = stage()->add<Group>();
    listen(group, "group", false);
    tile(group, "low", 0);
    auto top = tile(group, "top", 0);
    touchInput().finger(TouchPhase::began, 1, 0, 0);
    EXPECT_EQ(take(), "topB lowB groupB floorB ");
    top->setVisible(false);
    touchInput().finger(TouchPhase::moved, 1, 1, 0);
    EXPECT_EQ(take(), "lowM groupM floorM ");
    top->setHitTestable(true);
    touchInput().finger(TouchPhase::ended, 1, 1, 0);
    // Being hit testable brings the hidden tile back. It gets the tap too, though it missed the
    // move, and taps come after all the endings.
    EXPECT_EQ(take(), "topE lowE groupE floorE toptap1 lowtap1 grouptap1 floortap1 ");
}

TEST_F(Touch, EachFingerHasItsOwner) {
    auto left = tile(stage(), "left", 0);
    auto right = tile(stage(), "right", 500);
    touches().setFocus(right, 2);
    touchInput().finger(TouchPhase::began, 1, 0, 0);
    // This finger comes down on "left", but the focus set beforehand sends it to "right", 500
    // away.
    touchInput().finger(TouchPhase::began, 2, 0, 0);
    EXPECT_EQ(take(), "leftB rightB ");
    touches().setFocus(nullptr);  // the owner of fingers without one: there is none, and nobody else loses his
    touchInput().finger(TouchPhase::moved, 2, -900, 0);
    EXPECT_EQ(take(), "rightM ");
    right->removeSelf();
    touchInput().finger(TouchPhase::ended, 2, 0, 0);
    // With its owner gone, finger 2 goes to whatever lies under it. No tap follows, as "left"
    // never saw it begin.
    EXPECT_EQ(take(), "leftE ");
}

TEST_F(Touch, NothingIsTouchedBesideThePicture) {
    auto hidden = tile(stage(), "hidden", -200);
    touchInput().finger(TouchPhase::began, 1, -200, 0);
    EXPECT_EQ(take(), "");
    hidden->setX(0);
    touchInput().finger(TouchPhase::began, 1, 0, 0);
    touchInput().finger(TouchPhase::moved, 1, -200, 0);  // a finger may leave it
    touchInput().finger(TouchPhase::ended, 1, 0, 0);
    // The finger ends where it began, yet there is no tap, because it strayed 200 in between.
    EXPECT_EQ(take(), "hiddenB hiddenE ");
}

// A button may hide itself when it is released, as the bin does: who touches it again must not throw away what lay below.
TEST_F(Touch, ATapEndsAtWhoeverTookTheFinger) {
    auto low = tile(stage(), "low", 0);
    auto button = stage()->add<Rect>(100, 100);
    bool hides = false;
    button->listen<TouchEvent>(this, [&](TouchEvent& event) {
        if (event.phase == TouchPhase::ended && hides) button->setVisible(false);
        return true;
    });
    for (bool value : {false, true}) {
        hides = value;
        for (TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) touchInput().finger(phase, 1, 0, 0);
        // "low" must stay silent in both rounds, even when the button is already hidden by the
        // time the tap is due.
        EXPECT_EQ(take(), "") << hides;
    }
    // A sheet with a shield still hears of it.
    button->setVisible(true);
    hides = false;
    int taps = 0;
    auto sheet = stage()->add<Group>();
    sheet->insert(button);
    // Taking the touch stops what lies beneath, but not the button's own parent.
    sheet->listen<TapEvent>(this, [&](TapEvent&) { return ++taps > 0; });
    for (TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) touchInput().finger(phase, 1, 0, 0);
    EXPECT_EQ(taps, 1);
}

TEST_F(Touch, ASlowTapIsForWhoeverAsksForIt) {
    auto low = tile(stage(), "low", 0), top = tile(stage(), "top", 0);
    auto slip = [&](double way) {
        touchInput().finger(TouchPhase::began, 1, 0, 0);
        touchInput().finger(TouchPhase::moved, 1, way, 0);
        touchInput().finger(TouchPhase::ended, 1, way, 0);
        take();
    };
    int slow = 0;
    // A slow tap must report where the finger came down, not where it was lifted. Any other x adds
    // 100 and spoils the count.
    low->listen<SlowTapEvent>(this, [&](SlowTapEvent& event) { slow += event.x == 0 ? 1 : 100; });
    slip(45);
    EXPECT_EQ(slow, 0);  // "top" takes taps only, and lies over it
    top->setVisible(false);
    slip(45);
    EXPECT_EQ(slow, 1);
    slip(70);
    slip(39);
    // Only 45 counts: 70 is too far, and 39 is still near enough for something other than a slow
    // tap.
    EXPECT_EQ(slow, 1);
}

TEST_F(Touch, ManyMovesAreOneATick) {
    std::vector<double> moves;
    auto floor = tile(stage(), "floor", 0);
    // The tile's own listener stays; this one notes x in every phase, so the list also holds the
    // beginning and the end.
    floor->listen<TouchEvent>(&moves, [&](TouchEvent& event) { moves.push_back(event.x); });
    auto moveOver = [](int from, int to) {
        while (from++ < to) touchInput().follow(1, from, 0);
    };
    moveOver(0, 3);  // nobody is down
    touchInput().finger(TouchPhase::began, 1, 0, 0);
    moveOver(0, 16);
    touchInput().pass(1);
    touchInput().deliverMoves();
    touchInput().deliverMoves();
    moveOver(16, 25);
    touchInput().pass(3.1);  // a slow frame
    touchInput().deliverMoves();
    moveOver(25, 30);
    touchInput().pass(0.2);  // lifted soon after
    touchInput().finger(TouchPhase::ended, 1, 31, 0);
    // 1 to 16 arrive as 16 alone, and the second delivery has nothing left. 17 to 25 over 3.1
    // ticks become three moves, 19, 22 and 25. 26 to 30 are dropped, since the end at 31 comes
    // first.
    EXPECT_EQ(moves, (std::vector<double>{0, 16, 19, 22, 25, 31}));
}

TEST_F(Touch, ContainersClip) {
    auto box = stage()->add<Container>(60, 60);
    tile(box, "inside", 0);
    // 40 is on the tile, which reaches to 50, but outside the box, which ends at 30.
    touchInput().finger(TouchPhase::began, 1, 40, 0);
    EXPECT_EQ(take(), "");
    touchInput().finger(TouchPhase::began, 2, 20, 0);
    EXPECT_EQ(take(), "insideB ");
}

TEST_F(Touch, AListenerMayRemoveWhatComesNext) {
    auto low = tile(stage(), "low", 0);
    auto top = tile(stage(), "top", 0);
    top->listen<TouchEvent>(&low, [&] {
        // "low" was also under the finger, but once removed it must not be told, and removing
        // "top" inside its own listener must do no harm.
        low->removeSelf();
        top->removeSelf();
    });
    touchInput().finger(TouchPhase::began, 1, 0, 0);
    EXPECT_EQ(take(), "topB ");
}

}  // namespace
