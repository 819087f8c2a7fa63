/*
 * Swipes through a view of pages and checks which page it settles on, which cells were drawn and
 * how often a flip was told. The fixture builds each view with a cell renderer that logs the index
 * of a cell when it is drawn and again when the cell is tapped. Page numbers start at 1 and cell
 * indices at 0, with four cells to a page unless the rows are changed. Turning is animated, so the
 * tests let some ticks pass before they look at positions.
 */
#include "lib/ui/component/ruvo_button.h"
#include "lib/ui/views/pager_slide_view.h"
#include "support/finger.h"

using namespace lib;
using platform::Rect;
using platform::Ref;

namespace {

class Pager : public OnStage {
protected:
    // Pages of 1000 by 800 at 500, 400, with cells of 100 that can be tapped.
    Ref<PagerSlideView> newPager(PagerSlideView::Options options) {
        options.width = 1000;
        options.height = 800;
        options.paddings.cellW = options.paddings.cellH = 100;
        auto view = show<PagerSlideView>(options);
        view->setPosition(500, 400);
        // The renderer has to be attached before render(), which draws the first cells through it.
        view->attachCellRender([this](const PagerSlideViewCell& cell) {
            rendered += std::to_string(cell.index) + " ";
            auto button = platform::make<Rect>(cell.x, cell.y, 100, 100);
            Component::add<RuvoButton>(button.get(), {.tap = true, .onRelease = [this, i = cell.index](auto&) {
                opened += std::to_string(i) + " ";
            }});
            return Ref<platform::DisplayObject>(button);
        });
        view->addFlipListener([this] { ++flips; });
        view->render();
        return view;
    }
    // The way is split into two equal moves with the given number of frames between them, so the
    // same distance can be a slow drag or a flick. The ticks at the end let the page come to rest.
    void swipe(double way, int frames) {
        finger.down(500, 400);
        finger.by(way / 2, 0);
        ticks(frames);
        finger.by(way / 2, 0);
        finger.up();
        ticks(30);
    }
    std::string rendered, opened;
    int flips = 0;
};

// A slow swipe turns the page between 149 and 151 units, a quick one already between 38 and 42.
// Twelve cells make three pages, so moving back from page 1 or on from page 3 changes nothing. The
// longest swipe passes two pages.
TEST_F(Pager, TurnsAfterALongOrAQuickMove) {
    struct Case {
        double way;
        int frames, from, to;
    };
    const Case cases[] = {{-151, 30, 1, 2}, {-149, 30, 1, 1}, {-42, 1, 1, 2}, {-38, 1, 1, 1}, {0, 1, 2, 2}, {140, 30, 2, 2},
                          {160, 30, 2, 1},  {400, 30, 1, 1},  {-200, 1, 3, 3}, {-1300, 30, 1, 3}};
    for (const Case& each : cases) {
        auto view = newPager({.total = 12});
        view->swithToPageImmediatly(each.from);
        // Cleared here so that the jump to the starting page is not counted. A swipe then adds one
        // flip or none, even when it passes two pages.
        flips = 0;
        swipe(each.way, each.frames);
        EXPECT_EQ(view->getCurrentPageNo(), each.to) << "from " << each.from << " by " << each.way;
        EXPECT_EQ(flips, each.from != each.to);
        view->removeSelf();
    }
}

TEST_F(Pager, AFingerThatTremblesTurnsNothing) {
    auto view = newPager({.total = 12});
    view->swithToPageImmediatly(2);
    for (double way : {0.3, 3.3, -5.7}) {  // rounded, the page ends a hair beside its place
        finger.down(500, 400);
        const double more = std::copysign(0.4, way);
        // The four steps add up to zero, for example 3.3, 0.4, -3.3 and -0.4, so the finger is
        // lifted where it came down.
        for (double step : {way, more, -way, -more}) finger.by(step, 0);
        ticks(10);
        finger.up();
        ticks(30);
        EXPECT_EQ(view->getCurrentPageNo(), 2) << way;
    }
}

// There is no page before the first, so a pull of 100 moves the cells by 50, and they return to
// their exact start after the release.
TEST_F(Pager, TheFirstPageFollowsAtHalfSpeed) {
    auto view = newPager({.total = 12});
    auto* cell = view->getCells()[0].displayObject.get();
    double start = cell->contentBounds().xMin;
    finger.down(500, 400);
    finger.by(100, 0);
    EXPECT_DOUBLE_EQ(cell->contentBounds().xMin, start + 50);
    ticks(20);
    finger.up();
    ticks(25);
    EXPECT_DOUBLE_EQ(cell->contentBounds().xMin, start);
}

// Switching off in the middle of a swipe sends the page back although the finger is still down. If
// that finger were still remembered after switching on, the new one could not move the page by its
// full 100 units.
TEST_F(Pager, SwitchedOffInASwipeItGoesBackAndForgetsTheFinger) {
    auto view = newPager({.total = 12});
    auto* cell = view->getCells()[0].displayObject.get();
    double start = cell->contentBounds().xMin;
    second.down(500, 400);
    second.by(-300, 0);
    view->setScrollAble(false);
    second.up();
    ticks(20);
    EXPECT_DOUBLE_EQ(cell->contentBounds().xMin, start);
    view->setScrollAble(true);
    finger.down(500, 400);
    finger.by(-100, 0);
    EXPECT_DOUBLE_EQ(cell->contentBounds().xMin, start - 100);
    finger.up();
}

// Cell 4 is the first one on page 2. The second finger rests on the view during the whole swipe,
// and its trembling must not stop the page, which has to travel its full 1000 units.
TEST_F(Pager, AHandThatRestsThereHoldsNothingUp) {
    auto view = newPager({.total = 12});
    auto* cell = view->getCells()[4].displayObject.get();
    double start = cell->contentBounds().xMin;
    second.down(500, 400);
    ticks(30);
    swipe(-300, 10);
    second.by(3, 2);  // it trembles while the page is on its way
    ticks(30);
    EXPECT_DOUBLE_EQ(cell->contentBounds().xMin, start - 1000);
    second.up();
    ticks(30);
    EXPECT_EQ(view->getCurrentPageNo(), 2);
}

// The cell's button holds the press up to 100 units. After 90 it still has it, after 110 it gives
// it up, and the pager can follow the rest, so the cell is not opened. Once the page has turned,
// the same spot on the screen shows cell 1 + 4 = 5.
TEST_F(Pager, ASwipeThatBeginsOnACellTurnsThePage) {
    auto view = newPager({.total = 12});
    platform::Point cell = view->getCells()[1].displayObject->localToContent({});
    finger.down(cell.x, cell.y);
    finger.by(-90, 0);
    finger.by(-20, 0);
    finger.by(-10, 0);
    finger.by(-50, 0);
    ticks(30);
    finger.up();
    ticks(30);
    EXPECT_EQ(view->getCurrentPageNo(), 2);
    EXPECT_EQ(opened, "");
    finger.down(cell.x, cell.y);
    finger.up();
    EXPECT_EQ(opened, "5 ");
}

// One row makes two cells to a page and seven pages. At first pages 1 and 2 are drawn; the jump to
// page 4 draws that page before its neighbours 3 and 5. Six cell objects remain, so those of the
// first two pages have been dropped. A page number that is too high ends at the last page.
TEST_F(Pager, LazyPagesAreFilledHoweverTheyAreReached) {
    auto view = newPager({.rows = 1, .total = 14, .lazyLoading = true});
    EXPECT_EQ(rendered, "0 1 2 3 ");
    rendered.clear();
    view->swithToPageImmediatly(4);
    EXPECT_EQ(rendered, "6 7 4 5 8 9 ");
    EXPECT_EQ(view->getAllCellsObject().size(), 6u);
    view->swithToPage(99);
    ticks(13);
    EXPECT_EQ(view->getCurrentPageNo(), 7);
    EXPECT_EQ(view->getCellsInCurrentPage().size(), 2u);
    for (auto* cell : view->getCellsInCurrentPage())
        EXPECT_TRUE(view->contentBounds().overlaps(cell->displayObject->contentBounds()));
}

// When the current page disappears, the view goes to the last one that is left. Without cells the
// page number is 0, and a swipe on the empty view must do no harm before cells come back. With
// autoBlank five cells are filled up to two full pages, eight.
TEST_F(Pager, ShrinksGrowsAndEmpties) {
    auto view = newPager({.total = 5});
    EXPECT_EQ(view->getTotalPageNum(), 2);
    EXPECT_EQ(view->getCells().size(), 5u);
    view->swithToPageImmediatly(2);
    view->adjustCellNum(3);
    EXPECT_EQ(view->getCurrentPageNo(), 1);
    ticks(25);
    EXPECT_TRUE(view->contentBounds().overlaps(view->getCells()[0].displayObject->contentBounds()));
    view->adjustCellNum(0);
    EXPECT_EQ(view->getCurrentPageNo(), 0);
    swipe(-300, 1);
    view->adjustCellNum(9);
    EXPECT_EQ(view->getCurrentPageNo(), 1);
    EXPECT_EQ(newPager({.total = 5, .autoBlank = true})->getCells().size(), 8u);
}

TEST_F(Pager, SpreadsItsCellsEvenly) {
    // 1000 wide: three gaps of 266.7. 800 high: three of 200, which is the narrower one.
    auto view = newPager({.total = 4});
    // Neighbours stand one cell and one gap apart, 100 + 200 = 300, in both directions. They
    // mirror each other about the page's middle, so their coordinates add up to zero.
    const auto& cells = view->getCells();
    EXPECT_DOUBLE_EQ(cells[2].y - cells[0].y, 300);
    EXPECT_DOUBLE_EQ(cells[1].x - cells[0].x, 300);
    EXPECT_DOUBLE_EQ(cells[0].x + cells[1].x, 0);
    EXPECT_DOUBLE_EQ(cells[0].y + cells[2].y, 0);
}

// With these options the distance alone decides: a flick of 100 units, which would turn the page
// by default, leaves it in place, and a slow swipe of 200 turns it. The removed listener misses
// the second turn, while the fixture's own one counts both.
TEST_F(Pager, AsItTurnedAtFirstAFlickIsNotEnough) {
    auto view = newPager(PagerSlideView::backup({.total = 12}));
    constexpr double page = 1000;
    int heard = 0;
    auto listener = view->addFlipListener([&] { ++heard; });
    struct Case {
        double way;
        int frames, to;
    };
    for (const Case& each : {Case{-9, 30, 1}, {-0.1 * page, 1, 1}, {-0.2 * page, 30, 2}}) {
        swipe(each.way, each.frames);
        EXPECT_EQ(view->getCurrentPageNo(), each.to) << each.way;
    }
    view->removeFlipListener(listener);
    swipe(-0.2 * page, 30);
    EXPECT_EQ(flips, 2);
    EXPECT_EQ(heard, 1);
}

}  // namespace
