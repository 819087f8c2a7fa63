#include "app/lib/animation.h"
#include "app/lib/base_grid.h"
#include "app/lib/floating.h"
#include "app/lib/slider.h"
#include "app/lib/spare/hide_button.h"
#include "app/lib/spare/layout.h"
#include "app/lib/widget_helper.h"
#include "app/ui/helper/gallery.h"
#include "app/ui/helper/page_slider_view_helper.h"
#include "lib/screen.h"
#include "lib/system/timer_manager.h"
#include "lib/system/transition_manager.h"
#include "support/finger.h"

using namespace app;
using platform::Point;
using platform::Rect;

namespace {

class Widgets : public OnStage {
protected:
    bool isScreenFree() {
        auto below = show<Rect>(1024, 768, 100, 100);
        below->toBack();
        int seen = 0;
        below->listen<platform::TouchEvent>(this, [&](platform::TouchEvent&) { return ++seen, true; });
        finger.down(1024, 768);
        finger.up();
        below->removeSelf();
        return seen > 0;
    }
};

TEST_F(Widgets, TheScreenTakesNoTouchWhileTheChosenThingPops) {
    lib::TransitionManager scene;
    auto chosen = show<Rect>(300, 300, 100, 100);
    bool isDone = false;
    releaseAnimate(scene, chosen, [&] { isDone = true; });
    EXPECT_FALSE(isScreenFree());
    ticks(12);
    EXPECT_NEAR(chosen->xScale(), 1.2, 0.01);
    ticks(10);
    EXPECT_TRUE(isDone);
    EXPECT_DOUBLE_EQ(chosen->xScale(), 1);
    EXPECT_TRUE(isScreenFree());

    isDone = false;
    for (int framesBefore : {1, 15}) {
        releaseAnimate(scene, chosen, [&] { isDone = true; });
        ticks(framesBefore);
        scene.cancelAll();  // the screen is left
        EXPECT_TRUE(isScreenFree());
    }
    releaseAnimate(scene, chosen, [&] { isDone = true; });
    chosen->removeSelf();
    ticks(2);
    EXPECT_TRUE(isScreenFree());
    EXPECT_FALSE(isDone);
}

TEST_F(Widgets, ThePanelAndItsArrowTakeTurns) {
    lib::TransitionManager scene;
    auto panel = show<platform::Group>();
    panel->setPosition(100, 100);
    auto trigger = addLeftTopHiddenTrigger(scene, {platform::stage(), panel, {100, 100}, {100, -400}});
    auto isArrowShown = [&] { return trigger->trigger()->y() > 0; };
    trigger->hide();
    ticks(40);
    EXPECT_EQ(panel->y(), -400);
    EXPECT_TRUE(isArrowShown());
    Point arrow = trigger->trigger()->position();
    finger.down(arrow.x, arrow.y);
    finger.up();
    ticks(40);
    EXPECT_EQ(panel->y(), 100);
    EXPECT_FALSE(isArrowShown());
    trigger->hideNow();
    EXPECT_EQ(panel->y(), -400);
    EXPECT_TRUE(isArrowShown());
}

TEST_F(Widgets, TouchesOutsideAreToldAndNotTaken) {
    auto panel = show<Rect>(100, 100, 200, 200);
    int outside = 0;
    auto detect = addScreenHiddenDetect({panel}, [&] { ++outside; });
    finger.down(150, 150);
    EXPECT_TRUE(detect->handTouch);
    finger.up();
    EXPECT_EQ(outside, 0);
    EXPECT_FALSE(finger.down(600, 600));
    finger.cancel();
    EXPECT_EQ(outside, 1);
    EXPECT_FALSE(detect->handTouch);
}

// ---- Slider: without pictures its track is 400 long and its knob 60, so the knob travels 370 ----

TEST_F(Widgets, ASliderFollowsAndStaysOnItsTrack) {
    auto slider = show<Slider>(Slider::Params{});
    slider->setPosition(500, 500);
    slider->setSliderValue(0.5);
    EXPECT_TRUE(slider->isFake);
    int moves = 0, releases = 0;
    slider->onMove = [&](Slider&) { ++moves; };
    slider->onRelease = [&](Slider&) { ++releases; };
    ASSERT_TRUE(finger.down(520, 500));
    finger.by(30, 0);  // takes hold
    EXPECT_EQ(slider->getSliderValue(), 0.5);
    finger.by(37, 0);
    EXPECT_DOUBLE_EQ(slider->getSliderValue(), 0.6);
    EXPECT_FALSE(slider->isFake);
    second.down(500, 500);
    finger.by(-100, 0);  // the finger that came last counts
    EXPECT_DOUBLE_EQ(slider->getSliderValue(), 0.6);
    second.by(2000, 300);
    EXPECT_EQ(slider->getSliderValue(), 1);
    slider->cancelTouchEvent();
    finger.by(-2000, 0);
    EXPECT_EQ(slider->getSliderValue(), 1);
    slider->cancelTouchEvent();
    EXPECT_EQ(moves, 2);
    EXPECT_EQ(releases, 1);
    slider->setSliderValue(1.5, true);
    EXPECT_EQ(slider->getSliderValue(), 1.5);
    EXPECT_EQ(moves, 2);
}

// ---- Ribbons ----

TEST_F(Widgets, RibbonsFallUntilNoneIsLeft) {
    auto ribbons = show<Floating>("assets/none", 20);
    ribbons->start();
    ticks(10);
    int early = ribbons->numChildren();
    ribbons->setPause(true);
    ticks(50);
    EXPECT_EQ(ribbons->numChildren(), early);
    ribbons->setPause(false);
    ticks(250);
    EXPECT_EQ(ribbons->numChildren(), 0);
}

// ---- The gallery ----

TEST_F(Widgets, AGalleryTellsWhichCellWasTappedAndSwipesPastIt) {
    std::string told;
    auto gallery = show<Gallery>(Gallery::Options{
        .width = 1000,
        .height = 800,
        .numItems = 6,
        .onCellRender = [](Gallery::CellButton* cell) { cell->defaultGroup->add<Rect>(200, 200); },
        .onSelect = [&](Gallery::CellButton* cell) { told += std::to_string(cell->id) + " "; },
    });
    gallery->setPosition(1024, 768);
    auto tapCell = [&](int index) {
        Point at = gallery->getAllCellsObject()[index]->localToContent({});
        finger.down(at.x, at.y);
        finger.up();
    };
    tapCell(3);
    Point first = gallery->getAllCellsObject()[0]->localToContent({});
    finger.down(first.x, first.y);
    for (int i = 0; i < 10; ++i) finger.by(-30, 0);
    finger.up();
    ticks(30);
    EXPECT_EQ(gallery->scrollView->getCurrentPageNo(), 2);
    tapCell(5);
    EXPECT_EQ(told, "3 5 ");
    gallery->setNumItems(0);
    EXPECT_TRUE(gallery->getAllCellsObject().empty());
}

TEST_F(Widgets, APagedScreenComesBackToItsPage) {
    int drawn = 0;
    auto screen = show<PageSliderView>(PageSliderView::Options{
        .total = 30,
        .pageNo = 5,
        .renderCell = [&](platform::Group* group, const auto&) { group->add<Rect>(50, 50), ++drawn; },
    });
    ticks(15);
    EXPECT_EQ(screen->scrollView->getCurrentPageNo(), 5);
    for (auto* cell : screen->scrollView->getCellsInCurrentPage()) ASSERT_TRUE(cell->displayObject);
    EXPECT_TRUE(lib::screen::SCREEN_BOUNDS.overlaps(screen->scrollView->getCells()[16].displayObject->contentBounds()));
}

// ---- Things that come and go ----

TEST_F(Widgets, ThingsLeaveTheScreenAndComeBack) {
    Objects things;
    for (int i = 0; i < 5; ++i) things.push_back(show<Rect>(300 + 100 * i, 300, 50, 50));
    auto isAway = [](const auto& thing) { return !lib::screen::SCREEN_BOUNDS.overlaps(thing->contentBounds()); };
    auto expectBack = [&] {
        for (int i = 0; i < 5; ++i) EXPECT_EQ(things[i]->position(), (Point{300.0 + 100 * i, 300})) << i;
    };
    moveOut(things);
    EXPECT_TRUE(std::all_of(things.begin(), things.end(), isAway));
    moveOut(things);  // changes nothing
    moveIn(things);
    ticks(20);
    expectBack();

    int completed = 0;
    moveOutComplex({500, 1200}, things, 100, [&] { ++completed; });
    ticks(10);
    EXPECT_TRUE(std::all_of(things.begin(), things.end(), isAway));
    EXPECT_LT(things[0]->x(), 300);
    EXPECT_GT(things[4]->x(), 700);
    moveInComplex(things, 100, [&] { ++completed; });
    ticks(10);
    expectBack();
    EXPECT_EQ(completed, 2);
}

TEST_F(Widgets, BlinksSoManyTimes) {
    auto light = show<Rect>(300, 300, 50, 50);
    light->setAlpha(0);
    int seen = 0;
    blink(light, 100, 2);
    for (double before = 0; int frame : std::vector<int>(200)) {
        (void)frame;
        ticks(1);
        if (light->alpha() == 1 && before < 1) ++seen;
        before = light->alpha();
    }
    EXPECT_EQ(seen, 2);
    EXPECT_EQ(light->alpha(), 0);
}

TEST_F(Widgets, AHiddenButtonComesWhenTouchedAndGoesByItself) {
    lib::TimerManager timers;
    auto button = show<Rect>(0, 0, 200, 200);
    auto* hiding = lib::Component::add<HideButton>(
        button.get(), {.appear = {300, 300}, .hide = {0, 300}, .timerMgr = &timers, .touchHide = true});
    EXPECT_EQ(button->x(), 0);
    auto touch = [&](double x) {
        finger.down(x, 300);
        finger.up();
        ticks(25);
    };
    touch(50);
    EXPECT_EQ(button->x(), 300);
    touch(350);
    EXPECT_EQ(button->x(), 300);
    touch(1000);
    EXPECT_EQ(button->x(), 0);
    hiding->appear();
    ticks(150);
    EXPECT_EQ(button->x(), 300);
    ticks(200);
    EXPECT_EQ(button->x(), 0);

    lib::Component::remove<HideButton>(button.get());
    lib::Component::add<HideButton>(button.get(), {.appear = {300, 300}, .hide = {0, 300}});
    for (double x : {300.0, 0.0, 300.0}) {  // by turns
        touch(button->x() + 50);
        EXPECT_EQ(button->x(), x);
    }
}

// ---- The snapping grid ----

struct Zoomed : GridSpace {
    Point getLocalPosition(double x, double y) const override { return {x * 2 - 100, y * 2}; }
    Point getWorldPosition(double x, double y) const override { return {(x + 100) / 2, y / 2}; }
    double getCurrentScale() const override { return 0.5; }
};

TEST(Grid, NamesCellsAndSnaps) {
    Zoomed space;
    BaseGrid fine(&space, 0, 0, 8, 8), grid(&space, 0, 0, 64, 64, 8, 8);
    const std::tuple<double, double, std::string> ids[] = {
        {0, 0, "0,0"}, {5, -1, "-1,1"}, {-8, 16, "2,-1"}, {-8.5, 16, "2,-2"}};
    for (const auto& [x, y, id] : ids) EXPECT_EQ(fine.getIdInPosition(x, y), id);

    BaseGrid::Cell cell = grid.gridInPosition(-10, 10);
    EXPECT_EQ(cell.index, (BaseGrid::Index{1, 0}));
    EXPECT_EQ((Point{cell.x, cell.y}), (Point{-32, 32}));
    EXPECT_EQ(BaseGrid::getIdInIndex(grid.gridInPosition(-0.5, -0.5).index), "0,0");

    EXPECT_EQ(&grid.gridInPosition(-10, 10), &grid.gridInIndex({1, 0})) << "each cell is made once";
    EXPECT_EQ(grid.getGridPositionLB(-10, 10), (Point{-64, 64}));
    EXPECT_EQ(BaseGrid::getIndexInId("2,-3"), (BaseGrid::Index{2, -3}));
    auto lines = platform::make<platform::Group>();
    grid.debugDraw(lines, 128, 64);
    EXPECT_EQ(lines->numChildren(), 5);

    std::string region;
    for (auto index : grid.getRegion({2, 3}, 1.7)) region += BaseGrid::getIdInIndex(index) + " ";
    EXPECT_EQ(region, "1,2 1,3 1,4 2,2 2,3 2,4 3,2 3,3 3,4 ");

    Point from = space.getWorldPosition(13, -3), to = grid.getGridPositionRB(from.x, from.y, true, true);
    EXPECT_EQ(space.getLocalPosition(to.x, to.y), (Point{16, 0}));
    EXPECT_EQ(grid.getGridWH(true, true), (Point{4, 4}));
    EXPECT_EQ(grid.getHalfGridWH(true, true), (Point{2, 2}));
    EXPECT_EQ(grid.getGridWH(), (Point{32, 32}));
}

}  // namespace

TEST(LayoutSetting, FillsPageAfterPage) {
    const CellArea area{.row = 3, .column = 3, .xMin = 100, .xMax = 400, .yMin = 0, .yMax = 600, .moveW = 1000};
    EXPECT_TRUE(layoutSetting(area, 0).empty());
    const std::vector<Cell> cells = layoutSetting(area, 10);
    ASSERT_EQ(cells.size(), 10u);
    const std::pair<int, Point> places[] = {{0, {150, 100}}, {1, {250, 100}}, {8, {350, 500}}, {9, {1150, 100}}};
    for (const auto& [i, place] : places) EXPECT_EQ(Point(cells[i].x, cells[i].y), place) << i;
    EXPECT_DOUBLE_EQ(cells[9].width, 90);
    EXPECT_DOUBLE_EQ(cells[9].height, 180);
}
