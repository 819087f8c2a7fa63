/*
 * Drives a picker strip, the scrolling component and a list on its own with simulated fingers, and
 * checks where cells and items end up. Picker overrides the hooks of PickerView to write down what
 * reaches it, Strip shows it in a window of 400 units, and Scrolling sets up bare content with a
 * Scrollable in the same way. Many moves stop one unit short of a limit and then cross it, so
 * their order and size matter as much as their sum. Positions are middles, and scrolling onwards
 * lowers them, hence the expectations of start minus a way. Animations advance with ticks(), so a
 * test has to tick before it looks at a glide, a snap or a roll.
 */
#include "lib/screen.h"
#include "lib/ui/component/tap.h"
#include "lib/ui/picker_view.h"
#include "lib/ui/views/dragable_scroll_view.h"
#include "support/finger.h"

using namespace lib;
using platform::Point;
using platform::Rect;
using platform::Ref;
using platform::TouchEvent;

namespace {

// Cells of 100 units; the item that is pulled out is a square on the stage.
class Picker : public PickerView {
public:
    // Built here and not in the base constructor, where virtual calls would not yet reach the
    // overrides of this class.
    Picker(Params params, int cells) : PickerView(params) { build(cells); }
    DisplayObject* cell(int index) const { return view->child(index + 1); }  // 0 is the ground between the cells
    // The view's own coordinate along the scrolling axis. It falls as later cells come into the
    // window.
    double scrolled() const { return params.direction == Axis::horizontal ? view->x() : view->y(); }

    // Holds the item made last. Tests clear it before they check whether another pull makes a new
    // one.
    Ref<Rect> item;
    // Set to false, it makes onNewItem() refuse with null, which must leave the finger to the
    // strip.
    bool makesItems = true;
    // A log of the drag callbacks in their order, so one comparison shows both missing and surplus
    // calls.
    std::string dragged;

protected:
    Place onCellRender(int index) override {
        auto cell = platform::make<Rect>(100, 100);
        if (params.direction == Axis::horizontal) cell->setX(100 * index);
        else cell->setY(100 * index);
        return {cell};
    }
    bool isCellLocked(const Cell* cell) const override { return cell == view->child(1); }
    Ref<Item> onNewItem(Cell*) override {
        if (!makesItems) return nullptr;
        item = platform::stage()->add<Rect>(50, 50);
        item->setPosition(0, 0);
        return item;
    }
    // A drag that starts from a cell arrives with a fake event, one on an item that already lies
    // on the stage with a real one. The two words keep them apart.
    void onDragBegan(Item*, TouchEvent& event) override { dragged += event.fake ? "fresh " : "again "; }
    void onDragMoved(Item*, TouchEvent&) override { dragged += "moved "; }
    void onDragEnded(Item*, TouchEvent&) override { dragged += "ended "; }
};

class Strip : public OnStage {
protected:
    // 400 units wide, its middle at 500, 500. The first cell then stands at 350.
    Ref<Picker> newPicker(int cells, PickerView::Params params = {}) {
        // Forced on for every strip made here. A test that wants no pulling sets dragDisabled
        // instead.
        params.draggable = true;
        // The window is 400 long on the scrolling axis in both directions, so four cells fit and
        // ten leave 600 units to scroll.
        if (params.direction == Axis::horizontal) params.width = 400;
        else params.width = 100, params.height = 400;
        auto picker = show<Picker>(params, cells);
        picker->setPosition(500, 500);
        return picker;
    }
};

TEST_F(Strip, BeginsWithItsFirstCell) {
    auto picker = newPicker(10);
    EXPECT_EQ(picker->cell(0)->localToContent({}), (Point{350, 500}));
}

TEST_F(Strip, SidewaysItScrollsAndUpwardsANewItemHangsOnTheFinger) {
    auto picker = newPicker(10);
    double start = picker->scrolled();
    finger.down(650, 500);
    finger.by(-100, 0);
    EXPECT_EQ(picker->scrolled(), start);  // nothing is decided yet
    // The way now adds up to 107, just past the limit that the pull below finds between 106 and
    // 107. This move only decides and the next one hands the finger over, so of 157 units the
    // strip follows the last 30.
    finger.by(-7, 0);
    finger.by(-20, 0);  // the strip takes the finger over
    finger.by(-30, 0);
    EXPECT_EQ(picker->scrolled(), start - 30);
    finger.up();
    ticks(100);

    // Puts the strip back by hand, so that cell 2 stands at 550 again whatever the release above
    // has left.
    picker->picker()->handleGroup()->setX(start);
    Point card = picker->cell(2)->localToContent({});
    finger.down(card.x + 10, 500);
    finger.by(0, -106);
    EXPECT_FALSE(picker->item);
    finger.by(0, -1);
    ASSERT_TRUE(picker->item);
    // The new item starts on the middle of its cell, although the finger is 10 to the right of it
    // and 107 above. It jumps to the finger with the next move.
    EXPECT_EQ(picker->item->position(), card);
    finger.by(5, -100);
    EXPECT_EQ(picker->item->position(), finger.at);
    // The move that makes the item reports only its beginning. "moved" comes from the later one.
    EXPECT_EQ(picker->dragged, "fresh moved ");
    finger.up();
    EXPECT_EQ(picker->dragged, "fresh moved ended ");
}

// The cell keeps the finger for most of it, or for all.
TEST_F(Strip, AShortFlickScrolls) {
    // 40 cells leave 3600 units to scroll, so neither flick is cut short by the end.
    auto picker = newPicker(40);
    for (const double step : {50.0, 25.0}) {
        const double start = picker->scrolled();
        finger.down(650, 500);
        // One tick before each move spreads the flick over time. The steps of 25 add up to 100,
        // less than the 107 that decide, so there the cell still has the finger at the release.
        for (int i = 0; i < 4; ++i) ticks(1), finger.by(-step, -5);
        finger.up();
        ticks(60);
        // The strip has to go further than the finger did: the way the cell held back is made up
        // for, and a glide comes on top.
        EXPECT_LT(picker->scrolled(), start - 4 * step);
    }
    const double start = picker->scrolled();
    finger.down(650, 500);
    // 20 sideways and 100 upwards make about 102, which is short of 107 and too steep for a flick.
    // The strip must not move at all.
    for (int i = 0; i < 4; ++i) ticks(1), finger.by(-5, -25);
    finger.up();
    ticks(60);
    EXPECT_EQ(picker->scrolled(), start) << "nearly pulled out";
}

TEST_F(Strip, TheWheelTurnsItByAPartANotch) {
    auto picker = newPicker(10);
    const double start = picker->scrolled();
    auto turn = [&](double x, double notches) {
        platform::MouseEvent event;
        event.x = x;
        event.y = 500;
        event.scrollY = 10 * notches;
        // The result tells whether the strip took the wheel event.
        return picker->picker()->turn(event);
    };
    EXPECT_TRUE(turn(500, 1));
    ticks(3);
    // Comes while the first notch is still being carried out. The ways must add up to 200, not
    // start over from where the strip happens to be.
    EXPECT_TRUE(turn(500, 1));
    ticks(20);
    EXPECT_NEAR(picker->scrolled(), start - 200, 1e-6);
    turn(500, 50);
    ticks(20);
    // Ten cells of 100 less the window of 400 leave 600, however many notches are turned.
    EXPECT_NEAR(picker->scrolled(), start - 600, 1e-6) << "its end";
    // The window reaches from 300 to 700, so 100 lies outside it.
    EXPECT_FALSE(turn(100, 1)) << "beside it";
}

TEST_F(Strip, ThePullHasItsAngles) {
    struct Case {
        Axis direction;
        double angle;
        bool pulls;
    };
    // Angles are in degrees from the x axis and negative ones point up. A horizontal strip gives
    // the item out from between 12 and 13 degrees of rise, to both sides alike. The vertical one
    // pulls up to between 65 and 67 degrees downwards, but up to between 70 and 72 upwards.
    const Case cases[] = {{Axis::horizontal, -13, true},  {Axis::horizontal, -12, false}, {Axis::horizontal, -167, true},
                          {Axis::horizontal, -168, false}, {Axis::vertical, 65, true},    {Axis::vertical, 67, false},
                          {Axis::vertical, -70, true},     {Axis::vertical, -72, false}};
    for (const Case& each : cases) {
        auto picker = newPicker(10, {.direction = each.direction});
        // The whole way is gone in one move, just long enough to decide: 107 units for a
        // horizontal strip, 81 for a vertical one.
        double radians = each.angle * std::numbers::pi / 180, way = each.direction == Axis::horizontal ? 107 : 81;
        Point card = picker->cell(2)->localToContent({});
        finger.down(card.x, card.y);
        finger.by(way * std::cos(radians), way * std::sin(radians));
        EXPECT_EQ(picker->item.get() != nullptr, each.pulls) << each.angle;
        finger.up();
        // The next case shows its picker in the same place, so this one has to go first.
        picker->removeSelf();
    }
}

TEST_F(Strip, LockedAndRefusedCardsLetTheStripScroll) {
    auto picker = newPicker(10);
    double start = picker->scrolled();
    finger.down(450, 500);  // the locked cell
    finger.by(-30, 0);
    EXPECT_EQ(picker->scrolled(), start - 30);
    finger.up();
    ticks(100);

    picker->makesItems = false;
    picker->picker()->handleGroup()->setX(start);
    Point card = picker->cell(3)->localToContent({});
    finger.down(card.x, card.y);
    // Far enough to pull, but onNewItem() refuses. The finger then goes back and scrolls sideways
    // within the same touch, and the strip follows all 10 units.
    finger.by(0, -110);
    finger.by(0, 110);
    finger.by(-10, 0);
    EXPECT_EQ(picker->scrolled(), start - 10);
    finger.up();
    // A refused item must not cause any drag callback, not even the one for the end.
    EXPECT_EQ(picker->dragged, "");
}

TEST_F(Strip, StaysWhereAFingerHoldsIt) {
    auto picker = newPicker(40);
    auto swipe = [&](int rest) {
        finger.down(650, 500);
        // 107 decides and 1 hands over, so a swipe carries the strip 200 units. Whatever it moves
        // beyond that is glide.
        for (double step : {-107, -1, -100, -100}) finger.by(step, 0);
        // With no ticks the finger leaves in full motion and the strip glides on. With ten it has
        // come to rest first.
        ticks(rest);
        finger.up();
        ticks(5);
    };
    swipe(0);
    // Touches the strip in mid-glide. It must stop at once, although the touch lands on a cell
    // that could be pulled.
    finger.down(560, 500);  // on a cell
    double held = picker->scrolled();
    ticks(20);
    EXPECT_EQ(picker->scrolled(), held);
    finger.up();

    swipe(10);
    EXPECT_EQ(picker->scrolled(), held - 200) << "brought to rest before the release";
}

TEST_F(Strip, WhereNothingScrollsEveryWayPullsOut) {
    // Both ways to have nothing to scroll: switched off with ten cells, and three cells that take
    // 300 of 400 units.
    const std::pair<int, PickerView::Params> strips[] = {{10, {.scrollDisabled = true}}, {3, {}}};  // 3 show at once
    for (const auto& [cells, params] : strips) {
        auto picker = newPicker(cells, params);
        finger.down(picker->cell(2)->localToContent({}).x, 500);
        // Without scrolling there is nothing to tell apart, so 26 units are enough instead of 107,
        // even along the strip.
        finger.by(-25, 0);
        EXPECT_FALSE(picker->item) << cells;
        finger.by(-1, 0);
        EXPECT_TRUE(picker->item) << cells;
        finger.up();
        picker->removeSelf();
    }
}

TEST_F(Strip, APlacedItemIsPickedUpAgain) {
    auto picker = newPicker(3);
    auto placed = show<Rect>(100, 100, 50, 50);
    picker->makeDraggable(placed);
    // Taken 10 units beside its middle. That offset is kept, so a move by 20, 10 brings the item
    // to 120, 110 and not to the finger at 130, 110.
    finger.down(110, 100);
    finger.by(20, 10);
    second.down(90, 100);  // one finger holds it
    second.by(300, 0);
    // A cancelled touch ends the drag like a release: the item stays where it was and "ended" is
    // reported.
    finger.cancel();
    second.up();
    EXPECT_EQ(placed->position(), (Point{120, 110}));
    EXPECT_EQ(picker->dragged, "again moved ended ");
}

// ---- Scrolling ----

class Scrolling : public OnStage {
protected:
    // Content from 0 to `length` in a window of 400 that begins at 0.
    Scrollable* scroll(double length) {
        // The middle at 200 lets the window cover 0 to 400 on the stage.
        auto window = show<platform::Container>(400, 100);
        window->setPosition(200, 50);
        content = window->add<Rect>(length, 100);
        // Inside the window 0 is its middle, so this puts the left edge at -200, which is the
        // window's left edge.
        content->setPosition(length / 2 - 200, 0);
        start = content->x();
        return Component::add<Scrollable>(content.get(), {.initW = length - 400});
    }
    // Way from the starting place: negative when the content has gone left, 400 - length at its
    // far end.
    double moved() const { return content->x() - start; }
    Ref<Rect> content;
    double start = 0;
};

TEST_F(Scrolling, GlidesOnAndSlowsDown) {
    Scrollable* strip = scroll(10000);
    ASSERT_DOUBLE_EQ(screen::RW, screen::W);
    finger.down(300, 50);
    finger.by(-300, 0);
    // The speed follows the last move alone. 125 units give 100, a ratio of 0.8, but 300 give 180
    // and not 240, and 1 gives 10 and not 0.8: long and short moves are held within bounds.
    EXPECT_DOUBLE_EQ(strip->speed, -180);
    finger.by(-1, 0);
    EXPECT_DOUBLE_EQ(strip->speed, -10);
    finger.by(-125, 0);
    EXPECT_DOUBLE_EQ(strip->speed, -100);
    finger.up();

    std::vector<double> steps;
    // The content goes left, so last - moved() is the positive way of one tick.
    for (double last = moved(); steps.size() < 40; last = moved()) {
        ticks(1);
        steps.push_back(last - moved());
    }
    // Ticks after the glide has ended add nothing and are dropped, which leaves its true length.
    std::erase(steps, 0);
    ASSERT_EQ(steps.size(), 34u);
    // Each tick loses 3 units: 100, 97 and so on down to 1 at the 34th. Together that is 1717, far
    // from the end at 9600, which therefore can't have stopped it.
    for (int i = 0; i < 34; ++i) EXPECT_NEAR(steps[i], 100 - 3 * i, 1e-6);
}

TEST_F(Scrolling, ATouchStopsTheGlide) {
    scroll(10000);
    finger.down(300, 50);
    second.down(200, 50);
    finger.by(-100, 0);
    second.by(-100, 0);
    // The first finger moves alone and counts in full, -100. Then both have moved, so the second
    // one's -100 counts half.
    EXPECT_DOUBLE_EQ(moved(), -150);  // a hand that rests doesn't count; fingers that move share the way
    finger.up();
    EXPECT_DOUBLE_EQ(moved(), -150);
    second.up();
    ticks(3);
    finger.down(100, 50);
    double held = moved();
    ticks(20);
    EXPECT_DOUBLE_EQ(moved(), held);
    finger.up();
}

TEST_F(Scrolling, FollowsLooselyBeyondAnEndAndClosesTheGap) {
    struct Case {
        double length, pull, rest;
    };
    // Pulled beyond the start, beyond the end at 400 - 1000 = -600, and both ways with content
    // shorter than the window, which has to return to 0.
    const Case cases[] = {{1000, 100, 0}, {1000, -2000, -600}, {300, -100, 0}, {300, 100, 0}};
    for (const Case& each : cases) {
        scroll(each.length);
        finger.down(200, 50);
        finger.by(each.pull, 0);
        double before = moved();
        finger.by(each.pull > 0 ? 50 : -50, 0);
        // Already beyond the end, 50 units of the finger move the content by 20.
        EXPECT_NEAR(std::abs(moved() - before), 20, 1e-9) << each.length;
        finger.up();
        ticks(14);
        EXPECT_NEAR(moved(), each.rest, 1e-9) << each.length << " pulled " << each.pull;
        platform::stage()->removeChildren();
    }
}

TEST_F(Scrolling, PaddingChangedInPlaceMovesTheEnds) {
    Scrollable* strip = scroll(1000);
    *strip->padding = {30, 50};
    content->translate(-900, 0);
    strip->snap();
    ticks(14);
    // The end now lies at -600 - 50, the free room behind the content included.
    EXPECT_NEAR(moved(), -650, 1e-9);
    content->translate(900, 0);
    // Back at 250, beyond the start. A touch without a move is enough to make it close the gap on
    // release, here to the 30 units of free room in front.
    finger.down(300, 50);
    finger.up();
    ticks(14);
    EXPECT_NEAR(moved(), 30, 1e-9);

    *scroll(350)->padding = {30, 50};  // too long only with its free room
    // 350 and its free room of 30 and 50 make 430, more than 400. At 0 the right edge with its 50
    // units just fills the window, so that is the end it returns to.
    finger.down(200, 50);
    finger.by(-200, 0);
    finger.up();
    ticks(14);
    EXPECT_NEAR(moved(), 0, 1e-9);
}

TEST_F(Scrolling, SwitchedOffItLeavesTouchesToOthers) {
    Scrollable* strip = scroll(1000);
    finger.down(300, 50);
    strip->setScrollable(false);
    // False means that nobody took the move, so it stays free for others.
    EXPECT_FALSE(finger.by(-50, 0));
    EXPECT_DOUBLE_EQ(moved(), 0);
    strip->setScrollable(true);
    finger.by(-20, 0);  // taken over where it is
    EXPECT_DOUBLE_EQ(moved(), 0);
    finger.by(-10, 0);
    EXPECT_DOUBLE_EQ(moved(), -10);

    strip->setScrollable(false);
    // Switched off, the strip doesn't hear this release and has to forget the finger by itself.
    // Otherwise the -30 below might count half and end at -25.
    finger.up();
    strip->setScrollable(true);
    second.down(200, 50);  // must not share the way with a finger that is gone
    second.by(-30, 0);
    EXPECT_DOUBLE_EQ(moved(), -40);
    second.up();
}

// ---- Rolling in ----

TEST_F(Strip, ScrollsAgainAfterARollHoweverItEnds) {
    auto picker = newPicker(10);
    DragableScrollView* list = picker->picker();
    double start = picker->scrolled();
    int completed = 0;
    list->roll(500, 1000, [&] { ++completed; });
    // A roll first jumps to the far end, here 600 units on, and then runs back to the start.
    EXPECT_EQ(picker->scrolled(), start - 600);
    EXPECT_FALSE(list->isListScrollable());
    ticks(20);
    // Only this roll may call back, so the count is 1 although the time of both has run out by
    // then.
    list->roll(500, 1000, [&] { ++completed; });  // replaces the first
    ticks(95);
    EXPECT_EQ(picker->scrolled(), start);
    EXPECT_EQ(completed, 1);
    EXPECT_TRUE(list->isListScrollable());

    list->roll(500, 1000, [&] { ++completed; });
    ticks(60);
    list->handleGroup()->translate(2000, 0);
    // Called in the middle of a roll with the strip 2000 units off. Scrolling has to come back on
    // in the list and in its component, and the callback must not come.
    list->scrollToProperPosition(true);  // cancels the roll
    ticks(30);
    EXPECT_TRUE(list->isListScrollable());
    EXPECT_TRUE(list->scrollComponent()->isScrollable);
    EXPECT_EQ(completed, 1);
}

// ---- A vertical list that decides by itself ----

TEST_F(Strip, TheOwnRulesTellScrollingFromPulling) {
    auto picker = newPicker(10, {.direction = Axis::vertical, .doNotUseComponent = true});
    double start = picker->scrolled();
    Point card = picker->cell(2)->localToContent({});
    finger.down(card.x, card.y);
    finger.by(0, -80);
    EXPECT_EQ(picker->scrolled(), start);
    // The 81st unit decides, and the strip follows from the next move on. That leaves 40.
    finger.by(0, -1);
    finger.by(0, -40);
    EXPECT_EQ(picker->scrolled(), start - 40);
    ticks(5);
    finger.up();
    ticks(100);
    EXPECT_EQ(picker->scrolled(), start - 40) << "brought to rest before the release";

    finger.down(card.x, card.y);
    // Sideways is the pulling direction here. The 81 units only decide and the next move makes the
    // item, which is why the log below has a single "moved".
    finger.by(81, 0);
    finger.by(1, 0);
    EXPECT_TRUE(picker->item);
    finger.by(10, 0);
    EXPECT_EQ(picker->item->position(), finger.at);
    finger.up();
    EXPECT_EQ(picker->dragged, "fresh moved ended ");

    picker->item = nullptr;
    // With scrolling off the limit falls to 26, and a move along the list pulls out as well.
    picker->picker()->setListScrollable(false);
    finger.down(card.x, card.y);
    finger.by(0, 26);
    finger.by(0, 1);
    EXPECT_TRUE(picker->item);
    finger.up();

    // Takes the last item off the stage and clears the pointer, so that the check below can only
    // see a new one.
    std::exchange(picker->item, nullptr)->removeSelf();
    picker->picker()->roll(0, 1000);
    finger.down(card.x, card.y);
    finger.by(26, 0);
    finger.by(1, 0);
    EXPECT_FALSE(picker->item) << "nothing can be caught while the cells sweep past";
    finger.up();
}

// ---- Taps on cells ----

class Taps : public Strip {
protected:
    std::string tap(double scrollsBy, bool liftsAtOnce = true) {
        // With dragging off, the cell doesn't compete for the finger, and the tap is decided
        // between Tap and the strip alone.
        auto picker = newPicker(10, {.dragDisabled = true});
        std::string told;
        Component::add<Tap>(picker->cell(2), {.onTapBegan = [&](Tap&) { told += "began "; },
                                              .onTapEnded = [&](Tap&) { told += "ended"; },
                                              .onTapCancelled = [&](Tap&) { told += "cancelled"; }});
        finger.down(550, 500);
        finger.by(scrollsBy, 0);
        // Lets time pass before the release, to show that the verdict doesn't depend on lifting
        // within the same tick.
        if (!liftsAtOnce) ticks(2);
        finger.up();
        ticks(2);
        picker->removeSelf();
        return told;
    }
};

TEST_F(Taps, CountWhileTheStripHasNotCarriedTheCellAway) {
    EXPECT_EQ(tap(0), "began ended");
    EXPECT_EQ(tap(-20), "began ended");
    // 20 units still count as a tap and 31 don't, so the limit lies between them.
    EXPECT_EQ(tap(-31), "began cancelled");
    EXPECT_EQ(tap(-31, false), "began cancelled");
}

TEST_F(Taps, AnItemPulledOutOfACellIsNoTap) {
    auto picker = newPicker(10);
    int taps = 0;
    Component::add<Tap>(picker->cell(2), {.onTapEnded = [&](Tap&) { ++taps; }});
    finger.down(550, 500);
    finger.by(0, -110);
    ASSERT_TRUE(picker->item);
    // Moves the item once more before the release, which must end the drag and not count as a tap
    // on the cell.
    finger.by(0, -110);
    finger.up();
    ticks(2);
    EXPECT_EQ(taps, 0);
}

// ---- A list on its own ----

TEST_F(Strip, AListMakesItsCardsAndLetsItemsBeDraggedAbout) {
    auto list = show<DragableScrollView>(DragableScrollView::Options{.width = 400, .height = 100, .recordNum = 10});
    list->setPosition(500, 500);
    // Cards of 100 with gaps of 20 stand 120 apart, so the second is at 350 + 120 = 470.
    list->setSeparate(20);
    list->attachCardRender([](int) { return platform::make<Rect>(100, 100); });
    Ref<Rect> item;
    list->attachNewItem = [&](auto*) { return item = platform::stage()->add<Rect>(0, 0, 50, 50); };
    Point from;
    list->onDragRelease = [&](auto* dragged, Point originPos) {
        from = originPos;
        // The list hands over the place the item came from. The item is gone within the 15 ticks
        // that the test waits.
        list->destroyDragObject(dragged, originPos);
    };
    list->render();
    ASSERT_EQ(list->getList().size(), 10u);
    const Point card = list->getList()[1]->localToContent({});
    EXPECT_EQ(card, (Point{470, 500}));

    auto pull = [&] {
        finger.down(card.x, card.y);
        finger.by(0, -120);
        // The first move pulls the item out and this one brings it to the finger, at 500 - 130 =
        // 370.
        finger.by(0, -10);
    };
    list->lockItem(1);
    pull();
    finger.up();
    EXPECT_FALSE(item);
    list->unlockItem(1);
    pull();
    ASSERT_TRUE(item);
    EXPECT_EQ(item->position(), (Point{470, 370}));
    finger.up();
    EXPECT_EQ(from, card);
    ticks(15);
    EXPECT_TRUE(item->isRemoved());

    list->roll(0, 100, {}, DragableScrollView::RollTo::end);
    ticks(10);
    // Rolled to its end, the last card's right edge meets the window's, at 500 + 200.
    EXPECT_NEAR(list->getList()[9]->contentBounds().xMax, 700, 1);
    list->removeOneObject(0);
    EXPECT_EQ(list->getList().size(), 9u);
}

}  // namespace
