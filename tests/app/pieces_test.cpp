#include <numbers>

#include "app/lib/slider.h"
#include "app/lib/spare/animater.h"
#include "app/lib/spare/blackbox.h"
#include "app/lib/spare/counter.h"
#include "app/lib/spare/eye.h"
#include "app/lib/spare/grid.h"
#include "app/lib/spare/setting_ext.h"
#include "app/lib/spare/slider_scale_manager.h"
#include "app/lib/spare/sprite_cut.h"
#include "app/lib/spare/stroke_canvas.h"
#include "app/lib/spare/touch_handler.h"
#include "app/lib/spare/track.h"
#include "app/ui/promotion/spare/ads.h"
#include "app/ui/scene_gallery/spare/gallery_background.h"
#include "lib/assets.h"
#include "lib/collections/helper.h"
#include "lib/graphics/display_ext.h"
#include "platform/files/files.h"
#include "support/game_test.h"

using namespace app;
using platform::Folder;
using platform::Json;
using platform::Point;
using platform::Rect;
using platform::Ref;

namespace {

// What a screen can be furnished with. No screen of ours uses these yet, so each is tried here as one would.
class Pieces : public GameTest {
protected:
    Pieces() { platform::files::setFolder(Folder::caches, buildFolder); }
    template <class T, class... Arguments>
    static Ref<T> show(Arguments&&... arguments) {
        return platform::stage()->add<T>(std::forward<Arguments>(arguments)...);
    }
    static void keepPicture(const std::string& name, platform::Bounds area = lib::screen::SCREEN_BOUNDS) {
        const int height = static_cast<int>(1024 * area.height() / area.width());
        platform::savePng(platform::stage(), "pieces_" + name + ".png", Folder::caches,
                          {{area.xMin, area.yMin, area.xMax, area.yMax}, 1024, height});
    }
    static void wait(double ms) { ticks(static_cast<int>(ms / platform::tickMs) + 2); }
};

// ---- Strokes ----

class Paper : public StrokeCanvas {
public:
    explicit Paper(double brush) : sheet(platform::stage()->add<platform::Group>()), brush(brush) {
        sheet->add<Rect>(lib::screen::CX, lib::screen::CY, lib::screen::RW, lib::screen::RH)->setFillColor({1, 0.98f, 0.94f, 1});
    }
    platform::Group* group() const override { return sheet; }
    void onDrawEvent(double x, double y) override {
        dots.push_back({x, y});
        auto dot = sheet->add<platform::Circle>(brush / 4);
        dot->setPosition(x, y);
        dot->setFillColor({0.1f, 0.2f, 0.6f, 0.5f});
    }
    void invalidate() override {}
    double getBrushSize() const override { return brush; }
    std::vector<Point> dots;

private:
    Ref<platform::Group> sheet;
    double brush;
};

TEST_F(Pieces, StrokesFollowAFinger) {
    Paper first(60), other(20);
    std::vector<StrokeCanvas*> all{&first, &other};
    first.canvasList = &all;
    int moves = 0, ends = 0;
    auto stroke = addCanvasTouchListener(first, [&] { ++moves; }, [&] { ++ends; });
    first.group()->toFront();
    finger.down(300, 300);
    EXPECT_TRUE(other.stopReceiveTouchEvent);
    finger.to(304, 304);
    EXPECT_EQ(first.dots.size(), 1u) << "a trembling finger";
    for (int i = 1; i <= 60; ++i) finger.to(300 + 20 * i, 600 + 250 * std::sin(i / 5.0));
    finger.up();
    EXPECT_EQ(moves, 60);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(other.stopReceiveTouchEvent);
    for (std::size_t i = 1; i < first.dots.size(); ++i) EXPECT_LT(lib::lengthOf(first.dots[i - 1], first.dots[i]), 40);
    keepPicture("stroke");

    for (auto [steps, dots] : {std::pair{30, 31u}, {10, 11u}, {9, 9u}}) {
        first.dots.clear();
        stroke->maxSteps = steps;
        stroke->quadraticBezier({0, 50}, {100, 0});
        EXPECT_EQ(first.dots.size(), dots);
    }
    first.dots.clear();
    stroke->quadraticBezier1({300, 400}, {500, 0});
    EXPECT_GT(first.dots.size(), 8u);
    EXPECT_EQ(first.dots.back(), (Point{500, 0}));

    first.canDraw = false;
    first.dots.clear();
    finger.down(300, 300);
    finger.up();
    EXPECT_TRUE(first.dots.empty());
}

TEST_F(Pieces, OneFingerDrawsWhileOthersRest) {
    Paper first(60), second(60);
    second.group()->setX(1024);  // side by side
    std::vector<StrokeCanvas*> all{&first, &second};
    first.canvasList = second.canvasList = &all;
    addCanvasTouchListener2(first);
    addCanvasTouchListener2(second);
    Finger other{2}, third{3};
    finger.down(300, 300);
    other.down(600, 900);
    third.down(1500, 300);
    for (int i = 0; i < 10; ++i)
        for (Finger* each : {&finger, &other, &third}) each->by(20, 0);
    for (Point dot : first.dots) EXPECT_EQ(dot.y, 300);
    EXPECT_TRUE(second.dots.empty());
    first.canDraw = false;  // in the midst of a stroke
    finger.up();
    third.by(20, 0);
    third.by(20, 0);
    EXPECT_FALSE(second.dots.empty());
    first.canDraw = true;
    second.group()->removeSelf();
    other.down(600, 900);
    EXPECT_EQ(first.dots.back(), (Point{600, 900}));
    auto thief = show<Rect>(10, 10);
    platform::touches().setFocus(thief, other.id);
    other.up();
    EXPECT_FALSE(first.stopReceiveTouchEvent);
}

TEST_F(Pieces, StraightStrokesTrailBehindWithASmallBrush) {
    struct {
        double brush, way;
        std::vector<double> dots;
    } cases[] = {{5, 10, {1, 2, 3, 4}}, {50, 10, {10}}, {50, 25, {10, 20, 30}}};
    for (const auto& each : cases) {
        Paper paper(each.brush);
        auto stroke = addCanvasTouchListener2(paper);
        finger.down(500, 500);
        finger.to(600, 500);  // the stroke begins here
        paper.dots.clear();
        EXPECT_TRUE(finger.by(each.way, 0));
        std::vector<double> reached;
        for (Point dot : paper.dots) reached.push_back(dot.x - 600);
        EXPECT_EQ(reached, each.dots);
        finger.up();
    }
}

// ---- Time that runs out ----

TEST_F(Pieces, SplashesPlayOnceAndTimeRunsOut) {
    using namespace animater;
    auto ground = show<Rect>(lib::screen::CX, lib::screen::CY, lib::screen::RW, lib::screen::RH);
    ground->setFillColor(platform::Color::fromHex("#3e9dff"));
    int ended = 0, place = 0;
    for (auto make : {createSpray1, createSpray2, createSpray}) {
        auto spray = make();
        platform::stage()->insert(spray);
        spray->setPosition(300 + 500 * place++, 500);
        spray->onEnded = [&ended] { ++ended; };
        spray->play();
    }
    auto bar = createClock(1);
    platform::stage()->insert(bar);
    bar->setPosition(1000, 900);

    auto picture = [](const char* file, double width, double height) {
        return platform::newImageRect(lib::image(file), width, height);
    };
    auto explosion = createSpray2(), spark = createSpray();
    spark->setScale(0.2, 0.2);
    Ref<Rect> fuse = platform::make<Rect>(75, 12);
    auto line = createTimeLine(1, {fuse, picture("/buttons/play.png", 60, 60), spark, explosion});
    platform::stage()->insert(line);
    line->setPosition(1000, 1150);
    EXPECT_DOUBLE_EQ(line->speed(), 1);
    int counted = 0;
    line->countdownTimer = platform::startTimer(2000, [&] { ++counted; });

    for (int tick = 1; tick <= 60; ++tick) {
        bar->run(1);
        line->clock(1);
        ticks(1);
        if (tick == 18) keepPicture("time");
    }
    EXPECT_FALSE(explosion->isVisible());
    EXPECT_FALSE(bar->isStoped());
    bar->run(1);
    line->clock(1);
    EXPECT_TRUE(bar->isStoped());
    EXPECT_TRUE(explosion->isVisible());
    wait(2500);
    EXPECT_TRUE(line->isStoped());
    EXPECT_EQ(counted, 0);
    EXPECT_EQ(ended, 3);
}

// ---- Moves and counters ----

TEST_F(Pieces, MovesAreMadeOfLegs) {
    auto box = show<Rect>(500, 100, 100, 50);
    int done = 0;
    blackbox::animationUpAndDown(box, 100, 300, 200, 2, [&] { ++done; });
    std::vector<double> turns;
    double before = 0, step = 0;
    for (int i = 0; i < 40; ++i) {
        ticks(1);
        if ((box->y() - before) * step < 0) turns.push_back(before);
        step = box->y() - before;
        before = box->y();
    }
    EXPECT_EQ(done, 1);
    EXPECT_EQ(box->y(), 200);
    EXPECT_EQ(turns, (std::vector<double>{300, 200, 300}));

    box->setScale(-2, 1);
    blackbox::animationFlipX(box, 3, 50);
    wait(150);
    EXPECT_DOUBLE_EQ(box->xScale(), 3);

    blackbox::animationRepeatTo(box, 50, {900, 900}, {0, 0});
    wait(200);
    EXPECT_LT(box->x(), 900);
    platform::cancelTransitions(box.get());

    auto group = show<platform::Group>();
    group->add<Rect>(300, 40, 100, 100);  // far from the group's origin
    blackbox::groupTransitionTo(group, {.x = 700, .y = 800, .xScale = 2, .yScale = 0.5}, {.time = 100});
    wait(150);
    EXPECT_NEAR(lib::getWorldPosition(group).x, 700, 1e-6);
    EXPECT_NEAR(lib::getWorldPosition(group).y, 800, 1e-6);
}

TEST_F(Pieces, CountersComeRound) {
    auto runsUntilFired = [](CircularCounter& counter) {
        int runs = 1;
        while (!counter.run()) ++runs;
        return runs;
    };
    CircularCounter three(3);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(runsUntilFired(three), 3);
    three.reset();
    EXPECT_EQ(runsUntilFired(three), 2);
    three.trigger();
    EXPECT_EQ(runsUntilFired(three), 1);

    CircularCounter chance(10, 20), longer(10, 200);
    EXPECT_EQ(runsUntilFired(chance), 10);
    for (int i = 0; i < 50; ++i) {
        const int runs = runsUntilFired(chance);
        EXPECT_TRUE(runs >= 10 && runs <= 20) << runs;
    }
    for (int i = 0; i < 20; ++i) chance.speedUp();
    EXPECT_EQ(chance.longest(), 12);
    longer.speedUp();
    EXPECT_EQ(longer.longest(), 110);

    RandomStartCounter<int> picker({0, 1, 2});
    const int first = picker.getCurrent();
    for (int i = 1; i < 7; ++i) EXPECT_EQ(picker.getCurrent(), (first + i) % 3);

    int heard = 0;
    TimerHelper timers;
    auto foreign = timers.add(platform::startTimer(50, [&] { ++heard; }));
    timers.setInterval(50, [&] { ++heard; });
    timers.pauseAll();
    wait(120);
    timers.clearTimer(foreign);
    timers.resumeAll();
    wait(60);
    EXPECT_EQ(heard, 1);
}

// ---- Eyes ----

TEST_F(Pieces, EyesLookAtTheFingerAndCloseWhenItIsNear) {
    auto disc = [](const char* name, double radius, platform::Color color, bool isBox = false) {
        auto group = platform::make<platform::Group>();
        if (isBox) group->add<Rect>(2 * radius, 2 * radius)->setFillColor(color);
        else group->add<platform::Circle>(radius)->setFillColor(color);
        ASSERT_TRUE(platform::savePng(group, name, Folder::documents));
    };
    disc("white.png", 100, {1, 1, 1, 1});
    disc("pupil.png", 40, {0.1f, 0.1f, 0.3f, 1});
    disc("lid.png", 100, {0.9f, 0.4f, 0.4f, 1}, true);
    const Eye::Params params{.eyeBase = "white.png", .eye = "pupil.png", .eyelid = "lid.png", .mask = "white.png",
                             .folder = Folder::documents, .touchable = true};
    auto left = show<Eye>(params), right = show<Eye>(params);
    left->setPosition(700, 600);
    right->setPosition(950, 600);
    left->tiedEyes(right);
    right->tiedEyes(left);

    finger.down(1500, 600);
    wait(50);
    EXPECT_NEAR(left->getEye()->x(), 60, 1e-6);
    keepPicture("eyes_look", {500, 450, 1150, 750, false});
    finger.to(700 + 100, 600);  // just near enough
    wait(200);
    EXPECT_TRUE(left->isClosed() && left->isDisturbed());
    EXPECT_TRUE(right->isSquinting());
    EXPECT_TRUE(right->anyTiedEyesClosed());
    keepPicture("eyes_closed", {500, 450, 1150, 750, false});
    finger.up();
    wait(700);
    EXPECT_FALSE(left->isClosed() || right->isSquinting());
    EXPECT_NEAR(left->getEye()->x(), 0, 1e-6);

    left->setRotation(90);
    left->enterFrameStare({1500, 600});
    EXPECT_NEAR(left->getEye()->y(), -60, 1e-6);
    int heard = 0;
    for (int i = 0; i < 2; ++i) left->addTouchHandle([&](platform::TouchEvent&) { ++heard; });
    left->blink();
    finger.down(100, 100);
    finger.up();
    EXPECT_EQ(heard, 2) << "once for each event";
    left->removeSelf();
    right->removeSelf();
    finger.down(100, 100);
    finger.up();
    EXPECT_EQ(heard, 2);
}

// ---- Cells ----

TEST_F(Pieces, CellsAreFoundByPlaceAndNumber) {
    auto lines = show<platform::Group>();
    CellGrid grid({10, 20, 110, 70, false}, 30, 20, lines);
    EXPECT_EQ(lines->numChildren(), 4 + 5);
    EXPECT_EQ(grid.gridInId(6), grid.gridInIdx(2, 2));
    EXPECT_EQ(grid.gridInId(6)->centre, (Point{55, 50}));
    EXPECT_EQ(grid.gridInId(13), nullptr);
    EXPECT_EQ(grid.gridInPos(10, 30), nullptr);
    EXPECT_EQ(grid.gridInPos(130, 80), grid.gridInId(12));
    EXPECT_EQ(grid.getNeighbor(1, 1, 0).size(), 4u);

    CellGrid wide({0, 0, 500, 500, false}, 100, 100);
    CellGrid::Cell& centre = *wide.gridInIdx(3, 3);
    std::vector<const CellGrid::Cell*> corners;
    for (auto [row, column] : {std::pair{1, 1}, {1, 5}, {5, 1}, {5, 5}}) corners.push_back(wide.gridInIdx(row, column));
    EXPECT_FALSE(CellGrid::check(centre, corners, 4));
    wide.gridInIdx(5, 5)->isDead = true;
    EXPECT_TRUE(CellGrid::check(centre, corners, 4));
    EXPECT_EQ(CellGrid::check2({0, 0}, {{9, 9}, {-9, 9}, {-9, -9}, {9, -9}, {0, 0}}, 4), (std::vector{1, 2, 3, 4, 0}));
}

// ---- One slider for many things ----

class Toy : public ScaleTarget {
public:
    explicit Toy(bool wheel) : wheel(wheel) { add<Rect>(100, 100); }
    bool isWheel() const override { return wheel; }
    void setScaleValue(double value) override {
        ++changes;
        scaled = value;
        setScale(1 + value / 2, 1 + value / 2);
    }
    double getScaleValue(std::optional<double> remembered) const override { return remembered ? (*remembered - 1) * 2 : 0; }
    void setOutlineVisible(bool value) override { isOutlined = value; }
    bool wheel, isOutlined = false;
    double scaled = 0;
    int changes = 0;
};
struct Keeper : ScaleKeeper {
    ScaleTarget* topActiveObject() const override { return top; }
    void checkBounds(ScaleTarget&) override { ++checks; }
    ScaleTarget* top = nullptr;
    int checks = 0;
};

TEST_F(Pieces, ASliderScalesWhatIsSelected) {
    auto slider = show<Slider>(Slider::Params{.top = lib::image("/buttons/play.png"),
                                              .bottom = lib::image("/ui/fish/time_bar_frame.png")});
    slider->setPosition(1000, 1200);
    auto wheel = show<Toy>(true), hat = show<Toy>(false);
    wheel->setPosition(600, 500);
    Keeper wheels, attachments;
    wheels.top = wheel;
    attachments.top = hat;
    lib::TransitionManager transMgr;
    SliderScaleManager manager(transMgr, *slider, wheels, attachments, 2);
    manager.prepareToWheel();
    wait(200);
    EXPECT_TRUE(wheel->isOutlined);
    EXPECT_EQ(wheel->changes, 0);
    EXPECT_EQ(slider->alpha(), 1);

    auto slideTo = [&](double value) {
        slider->setSliderValue(value, true);
        slider->isFake = false;
        slider->onMove(*slider);
    };
    const double bottom = wheel->contentBounds().yMax;
    for (auto [knob, value] : {std::pair{0.8, 0.5625}, {0.55, 0.0}, {0.1, -0.6875}, {1.0, 0.9375}}) {
        slideTo(knob);
        EXPECT_DOUBLE_EQ(wheel->scaled, 2 * value);
        EXPECT_NEAR(wheel->contentBounds().yMax, bottom, 1e-6);
    }
    slider->onRelease(*slider);
    EXPECT_EQ(wheels.checks, 1);

    manager.setCurrentScaleTarget(hat);
    EXPECT_FALSE(wheel->isOutlined);
    slideTo(0.8);
    EXPECT_NEAR(hat->scaled, 0.6, 1e-9);
    manager.prepareToSave();
    EXPECT_FALSE(hat->isOutlined);
    EXPECT_EQ(manager.currentScaleTarget(), nullptr);
    manager.prepareToAttach();
    EXPECT_EQ(manager.currentScaleTarget(), hat.get());
    EXPECT_FALSE(slider->isVisible());
}

// ---- Settings, cut pictures, tracked tables ----

TEST_F(Pieces, SettingsKeepWhatWasSetAndRefuseWhatOthersWrote) {
    {
        Setting setting("game", "a key");
        setting.set("a", false);
        ASSERT_TRUE(setting.save());
    }
    const Json defaults{{"a", 1}, {"b", 2}};
    createSetting(defaults, "game", "a key");
    EXPECT_EQ(Setting("game", "a key").get("a"), false);
    EXPECT_EQ(Setting("game", "a key").get("b"), 2);
    EXPECT_EQ(Setting("game", "another key").get("b"), Json());
    std::string bytes = *platform::files::read("settings/game", Folder::documents);
    bytes[bytes.size() / 2] ^= 1;
    ASSERT_TRUE(platform::files::write("settings/game", bytes, Folder::documents));
    EXPECT_EQ(createSetting(defaults, "game", "a key").get("a"), 1);
    EXPECT_EQ(platform::files::read("settings/game@damaged", Folder::documents), bytes);
    createSetting(defaults, "game", "another key");
    createSetting(defaults, "game", "a key");
    EXPECT_EQ(Setting("game@damaged2", "a key").get("b"), 2);
}

TEST_F(Pieces, OnePictureIsCutOutOfALargerOne) {
    const std::string sheet = "assets/images/sprites/colors.png", button = lib::image("/buttons/play.png");
    const Point before = *image::getImageInfo(sheet);
    auto marble = show<SpriteCut>(sheet, button, platform::Frame{.x = 134, .y = 2, .width = 128, .height = 128});
    marble->setPosition(200, 200);
    auto copy = marble->clone();
    platform::stage()->insert(copy);
    copy->setPosition(400, 200);
    EXPECT_EQ(copy->width(), 128);
    auto tall = show<SpriteCut>(button, sheet, platform::Frame{});  // larger than its sheet
    EXPECT_EQ(tall->width(), before.x);
    tall->removeSelf();
    keepPicture("cut", {100, 100, 500, 300, false});
}

TEST_F(Pieces, ATrackedTableTellsWhoUsesIt) {
    Json table{{"a", 1}};
    std::string log;
    TrackedTable tracked(
        table, [&](auto&, const std::string& key, const Json& value) { log += key + "=" + value.dump() + " "; },
        [&](TrackedTable& self, const std::string& key, const Json& value) {
            log += key + ":" + self.get(key).dump() + "->" + value.dump() + " ";
        });
    TrackedTable quiet(table);
    EXPECT_EQ(tracked.get("a"), 1);
    tracked.set("a", 2);
    EXPECT_EQ(quiet.get("a"), 2);
    EXPECT_EQ(log, "a=1 a=1 a:1->2 ");
}

// ---- Dragging and placing ----

TEST_F(Pieces, AViewScrollsWithinItsParent) {
    auto window = show<platform::Container>(400, 200);
    window->setPosition(1000, 700);
    window->setRotation(20);
    auto view = window->add<platform::Group>();
    for (int i = 0; i < 8; ++i) view->add<Rect>(-155 + 100 * i, 0, 90, 180);
    const double start = view->x(), middle = start - 150;
    view->setX(middle);
    int moves = 0;
    touch_handler::addTableViewTouchListener(view, lib::Axis::horizontal, [&] { ++moves; });
    finger.down(1000, 700);
    for (int i = 0; i < 10; ++i) {
        finger.by(-20, 0);
        ticks(1);
    }
    EXPECT_EQ(moves, 10);
    EXPECT_NEAR(view->x(), middle - 200 * std::cos(20 * std::numbers::pi / 180), 1);
    finger.by(900, 0);
    finger.up();
    wait(1500);
    EXPECT_NEAR(view->x(), start, 1);
}

TEST_F(Pieces, PuzzlePiecesSnapIntoPlaceOrDrop) {
    auto outlines = std::make_shared<touch_handler::OutlineSet>();
    outlines->view = show<platform::Group>();
    outlines->view->setAlpha(0);
    auto edge = outlines->view->add<Rect>(1500, 400, 200, 200);
    outlines->edgeByName["star"] = {edge, edge->contentBounds()};
    outlines->count = 1;
    auto star = show<Rect>(800, 800, 100, 100);
    star->name = "star";
    int placed = 0;
    touch_handler::moveTouch(star, outlines, [&] { ++placed; });

    auto dragTo = [&](double x, double y) {
        finger.down(star->x(), star->y());
        finger.to(x, y);
        EXPECT_EQ(outlines->view->alpha(), 1);
        finger.up();
        EXPECT_EQ(outlines->view->alpha(), 0);
        wait(250);
    };
    auto moon = show<Rect>(300, 300, 100, 100);
    touch_handler::moveTouch(moon, outlines);
    Finger other{2};
    other.down(300, 300);
    finger.down(800, 800);
    finger.up();
    EXPECT_EQ(outlines->view->alpha(), 1) << "another hand still looks for a place";
    other.up();
    wait(250);

    dragTo(lib::screen::L - 20, 900);
    EXPECT_EQ(star->position(), (Point{lib::screen::L + 50, lib::screen::B - 50}));
    EXPECT_EQ(placed, 0);
    dragTo(1400, 300);  // on the very corner
    EXPECT_EQ(star->position(), (Point{1500, 400}));
    EXPECT_EQ(placed, 1);
    EXPECT_FALSE(edge->isVisible());
    finger.down(1500, 400);
    finger.to(900, 900);
    finger.up();
    EXPECT_EQ(star->position(), (Point{1500, 400}));
}

TEST_F(Pieces, CrittersOfAKindPairOff) {
    using touch_handler::Critter;
    auto screen = std::make_shared<touch_handler::CritterScreen>();
    screen->group = show<platform::Group>();
    screen->garbageGroup = show<platform::Group>();
    screen->counterText = show<platform::Text>("x0");
    int removed = 0;
    screen->removeDancer = [&](SkelAnimation&) { ++removed; };
    auto add = [&](int kind, double x) {
        auto critter = screen->group->add<Critter>(kind);
        critter->add<Rect>(100, 100);
        critter->setPosition(x, 500);
        critter->speed = {3, 4};
        critter->clampBoundary = {100, 100, 1900, 1400, false};
        touch_handler::addBugTouch(critter, screen);
        return critter;
    };
    auto ant = add(1, 300), ant2 = add(1, 600), bee = add(2, 900);
    auto drag = [&](Critter* critter, double x) {
        finger.down(critter->x(), critter->y());
        EXPECT_TRUE(critter->loseTheFreedom);
        EXPECT_EQ(critter->speed, Point{});
        finger.to(x, 500);
        finger.up();
    };
    drag(bee, 600);  // no like
    EXPECT_FALSE(bee->loseTheFreedom);
    EXPECT_EQ(bee->speed, (Point{3, 4}));
    drag(bee, 153);
    drag(bee, 600);  // caught again on its way back
    EXPECT_EQ(bee->speed, (Point{3, 4}));
    drag(bee, 153);  // 3 within its bounds
    EXPECT_TRUE(bee->loseTheFreedom);
    wait(250);
    EXPECT_FALSE(bee->loseTheFreedom);
    EXPECT_NEAR(bee->x(), 155, 1e-6);
    drag(ant, 620);
    EXPECT_EQ(screen->counterText->text(), "x1");
    EXPECT_EQ(ant2->parent(), screen->garbageGroup.get());
    EXPECT_EQ(screen->group->numChildren(), 1);
    wait(250);
    EXPECT_DOUBLE_EQ(screen->counterText->xScale(), 1);

    auto held = add(1, 300), dropped = add(1, 600), third = add(1, 900);
    Finger other{2};
    other.down(held->x(), held->y());
    other.to(900, 500);
    drag(dropped, 900);
    other.up();
    EXPECT_EQ(screen->counterText->text(), "x2");
    EXPECT_EQ(screen->group->numChildren(), 2);
}

TEST_F(Pieces, APlainDragCanBeLocked) {
    auto box = show<Rect>(500, 500, 100, 100);
    auto events = touch_handler::addDragEvent(box);
    std::string log;
    events->onPress = [&](auto&) { log += "p"; };
    events->onMoved = [&](auto&) { log += "m"; };
    events->onRelease = [&](auto&) { log += "r"; };
    auto drag = [&] {
        finger.down(box->x(), box->y());
        finger.by(40, 10);
        finger.up();
    };
    drag();
    events->lock = true;
    drag();
    events->lock = false;
    touch_handler::removeDragEvent(box);
    drag();
    EXPECT_EQ(log, "pmr");
    EXPECT_EQ(box->position(), (Point{540, 510}));
}

TEST_F(Pieces, CloudsDriftBehindCards) {
    auto sky = show<platform::Group>();
    GalleryBackground clouds(sky);
    const double start = sky->child(0)->x();
    clouds.start();
    ticks(10);
    EXPECT_LT(sky->child(0)->x(), start);
}

TEST_F(Pieces, PicturesOfOtherGamesTakeTurns) {
    const std::string folder = folders.root / "resource", picture = resourceFolder + std::string("/assets/images/scene/common/");
    platform::files::setFolder(Folder::resource, folder);
    for (const char* game : {"one", "two"}) {
        std::filesystem::create_directory(folder + "/" + game);
        for (const char* name : {"/a.png", "/b.png", "/c.png"})
            std::filesystem::copy_file(picture + "like.png", folder + "/" + game + name);
    }
    std::filesystem::create_directory(folder + "/broken");  // has no pictures
    const AdsConfig before = std::exchange(
        adsConfig(), {.advertisements = {{"one"}, {"broken"}, {"two"}}, .rate = 1, .repeatTimes = 1, .coachNums = 2,
                      .baseImageDir = ""});
    std::string offered;
    for (int start = 0; start < 6; ++start) offered += Ads(platform::stage()).isOffered() ? "+" : "-";
    EXPECT_EQ(offered, "-+-+--") << "a start without any, then each has its turn once";
    adsConfig() = before;
}

}  // namespace
