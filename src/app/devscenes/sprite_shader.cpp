/*
 * Tries shader effects on plain shapes, with lines or dots to compare them against. init shows
 * only the breaking bar; the other tries are separate calls that add to the same layer. A grid try
 * first lays a screen-wide paper that carries the effect, then adds a group to pan and zoom: a
 * gesture first corrects the group's place and then hands its position and scale to the effect.
 * The outline tries work out points by formula and show them as dots, one after another, through
 * timerMgr.
 */
#include "app/devscenes/sprite_shader.h"

#include "app/lib/image.h"
#include "lib/graphics/debug_display.h"
#include "lib/graphics/display_ext.h"
#include "lib/graphics/shader.h"
#include "lib/screen.h"
#include "lib/ui/component/draggable.h"

namespace app {

namespace screen = lib::screen;
using platform::Color;
using platform::Effect;
using platform::Point;
using platform::Rect;

namespace {

constexpr double radiansPerDegree = std::numbers::pi / 180;

}  // namespace

void TestSpriteShader::init() {
    addBackground();
    testShader();
    addBackButton([this] { clearSelf(); });
}

void TestSpriteShader::testShader() {
    constexpr double width = 128, height = 1280, crackTime = 1200, guide = 6, margin = 100;
    auto bar = layer->add<Rect>(screen::CX, screen::CY, width, height);
    bar->name = "bar";
    bar->fill().setTexture(image::loadRepeatTexture("assets/levels/material/black.png"));
    // Without a definition the bar keeps its plain texture, and neither the parameters nor the
    // timer are set up.
    if (const auto* breaking = lib::defineCustomMultiPass("curved_alternator", "voronoi")) {
        Effect& effect = *bar->fill().setEffect(breaking->name);
        effect.set("curved_alternator.wh_tiling", {width, height, 1, 1});
        effect.set("curved_alternator.outlineColor", {1, 0, 0, 1});
        effect.set("voronoi.wh", {width, height});
        // The bar is whole at first; the gap opens after 1200 ms. The effect is looked up again
        // then, because the fill may have lost it in the meantime.
        timerMgr.setTimeout(crackTime, [bar] {
            if (Effect* present = bar->fill().effect()) present->set("voronoi.gap", 0.1);
        });
    }
    auto addGuide = [this](double x, double y, double w, double h) {
        layer->add<Rect>(x, y, w, h)->setFillColor({1, 1, 0, 0.25f});
    };
    // Each side gives one horizontal and one vertical line through an edge of the bar, at 640
    // above or below its centre and 64 to its left or right. A line of length R - 200 centred on R
    // / 2 runs from 100 to R - 100.
    for (int side : {-1, 1}) {
        addGuide((screen::R) / 2, screen::CY + side * height / 2, screen::R - 2 * margin, guide);
        addGuide(screen::CX + side * width / 2, (screen::B) / 2, guide, screen::B - 2 * margin);
    }
    lib::Component::add<lib::Draggable>(bar);
}

void TestSpriteShader::testFlags() {
    constexpr double size = 64;
    auto sheet = image::getSheet("assets/images/sprites/flags2.png");
    if (!sheet) return log("no flags");
    auto marble = layer->add<Rect>(screen::CX, screen::T + 150, size, size);
    marble->name = "flag";
    // The position in the sheet lives in the listener itself, which is why the lambda is mutable.
    // It moves on only when a touch ends, and std::min holds it at the last frame instead of
    // starting over.
    marble->listen<platform::TouchEvent>(this, [this, sheet, marble = marble.get(), next = std::size_t(0)](
                                                   platform::TouchEvent& event) mutable {
        if (event.phase != platform::TouchPhase::ended) return true;
        const platform::Frame& frame = sheet->frames[next];
        log(sheet->frameNames[next]);
        marble->fill().setFrame(sheet->texture, frame);
        Effect& effect = *marble->fill().setEffect("sd_circle_sheet");
        effect.set("wh", {size, size});
        // The frame's corner and size as fractions of the sheet: a frame 64 wide at x = 128 in a
        // sheet 512 wide gives 0.25 and 0.125.
        effect.set("tiling", {frame.x / frame.sheetWidth, frame.y / frame.sheetHeight, frame.width / frame.sheetWidth,
                              frame.height / frame.sheetHeight});
        effect.set("outlineColor", {1, 1, 1, 1});
        next = std::min(next + 1, sheet->frames.size() - 1);
        return true;
    });
}

// ---- Paper under the fingers ----

Effect& TestSpriteShader::addPaper(const char* grid, Color color) {
    paper = layer->add<Rect>(screen::CX, screen::CY, screen::RW, screen::RH);
    paper->name = "paper";
    paper->setFillColor(color);
    return *paper->fill().setEffect(grid);
}

void TestSpriteShader::testGrid() {
    constexpr double cell = 53;
    Effect& grid = addPaper("grid3", Color::fromHex("#bbbbbb88"));
    grid.set("axisColor", {1, 0, 0, 1});
    // The last two values are what remains of the way from the left and top edges to the centre
    // after whole cells. With 400 to the centre, 400 - 7 * 53 leaves 29, so steps of 53 from there
    // meet the centre exactly.
    grid.set("strokeWidth",
             {cell, 0.5, std::fmod(screen::CX - screen::L, cell), std::fmod(screen::CY - screen::T, cell)});
    platform::Group* world = addWorld(4, {0.1, 3.5}, [](Effect& effect, const platform::Group& moved) {
        effect.set("whOffset", {screen::RW, screen::RH, screen::L - moved.x(), screen::T - moved.y()});
        effect.set("zoom", {1 / moved.xScale(), moved.xScale()});
    });
    addDot(world, {0, 0});
}

void TestSpriteShader::testGrid2() {
    constexpr double cell = 32;
    addPaper("grid2", {1, 1, 1, 1}).set("wh", {screen::RW, screen::RH});
    platform::Group* world = addWorld(2, {0.25, 2}, [this](Effect& effect, const platform::Group& moved) {
        // The comparison has to come before zoom is set below, otherwise the two would agree and
        // no change would be logged.
        if (effect.get("zoom") != moved.xScale()) log(moved.xScale());
        effect.set("offset", {-moved.x(), -moved.y()});
        effect.set("strokeWidth", cell * moved.xScale());
        effect.set("zoom", moved.xScale());
    });
    // Child 0 is the bounds rectangle, which addWorld adds first and hides. Adding anything to the
    // world before it would show the wrong object here.
    world->child(0)->setVisible(true);
    lib::pointDisplay(world->position(), 1000);
}

void TestSpriteShader::addDot(platform::Group* world, Point at) {
    auto dot = world->add<platform::Circle>(8);
    dot->setPosition(at);
    dot->setFillColor({1, 0, 0, 0.5f});
}

// Needs addPaper to have run, since the paper takes the touches and its effect is what `follow`
// changes. The layer keeps the group; the caller gets a plain pointer. The invisible rectangle in
// it marks how far the world reaches.
platform::Group* TestSpriteShader::addWorld(double screens, lib::ScaleRange scales, Follow follow) {
    auto world = lib::newSubGroup(layer);
    world->name = "world";
    auto bounds = world->add<Rect>(screen::CX, screen::CY, screens * screen::RW, screens * screen::RH);
    bounds->setFillColor({1, 1, 1, 0.75f});
    bounds->setVisible(false);
    addDot(world, {screen::CX, screen::CY});

    // Called once at once, so that the effect has its values before the first gesture.
    auto update = [follow, world = world.get(), paper = paper.get()] { follow(*paper->fill().effect(), *world); };
    update();
    lib::PinchZoomRotate::Params params;
    params.touch = paper;
    params.numPinchFingers = 0;
    params.scaleRange = scales;
    params.onMoved = [=, this, world = world.get(), bounds = bounds.get()](auto&, auto&) {
        keepOverScreen(world, bounds);
        update();
    };
    params.onScaled = [=, this, world = world.get(), bounds = bounds.get()](auto&, auto&) {
        fitToScreen(world, bounds);
        update();
    };
    lib::Component::add<lib::PinchZoomRotate>(world, params);
    return world;
}

// Moves the world just far enough that its bounds leave no strip of the screen bare. On a screen
// from 0 to 800, a box from -100 to 700 is shifted by 100. The box must be at least as large as
// the screen, since only one side per axis is corrected.
void TestSpriteShader::keepOverScreen(platform::Group* world, const platform::DisplayObject* bounds) {
    const platform::Bounds box = bounds->contentMatrix().boxAround(bounds->localBounds());
    auto step = [](double low, double high, double from, double to) {
        return low > from ? from - low : high < to ? to - high : 0;
    };
    world->setPosition(world->position() + Point{step(box.xMin, box.xMax, screen::L, screen::R),
                                                 step(box.yMin, box.yMax, screen::T, screen::B)});
}

void TestSpriteShader::fitToScreen(platform::Group* world, const platform::DisplayObject* bounds) {
    // A function and not a value, because the box has to be measured again after the scale has
    // changed.
    auto boxNow = [&] { return bounds->contentMatrix().boxAround(bounds->localBounds()); };
    if (boxNow().width() > screen::RW && boxNow().height() > screen::RH) return keepOverScreen(world, bounds);
    // Makes the bounds as wide as the screen: a world four screens wide ends at a scale of 0.25.
    // It is then centred, so the position reached by the gesture is given up.
    const double scale = screen::RW / bounds->width();
    world->setScale(scale, scale);
    world->setPosition(world->position() + Point{screen::CX, screen::CY} - boxNow().centre());
}

// ---- Dots along outlines ----

platform::Ref<platform::Circle> TestSpriteShader::debugDrawPoint(double radius, double x, double y) {
    auto dot = layer->add<platform::Circle>(radius);
    dot->setPosition(x, y);
    dot->setFillColor({1, 0, 0, 0.5f});
    return dot;
}

// The number is the dot's place in the sequence: number 0 is due at once, number 5 after 500 ms.
// The red from debugDrawPoint is replaced by the given colour.
void TestSpriteShader::addDotLater(int number, Point at, Color color) {
    timerMgr.setTimeout(100 * number, [=, this] { debugDrawPoint(8, at.x, at.y)->setFillColor(color); });
}

void TestSpriteShader::testCapsule2D() {
    constexpr double radius = 200, reach = 400, step = 15, alpha = 0.8;
    constexpr double along = step * radiansPerDegree * radius;  // as far as from dot to dot on the round ends
    const Point a{screen::CX - reach, screen::CY}, b{screen::CX + reach, screen::CY};
    // Counts on through all four parts, so the dots appear in one run round the outline: left end,
    // upper edge, right end, lower edge.
    int number = 0;
    auto add = [&](Point at, float r, float g, float bl) { addDotLater(number++, at, {r, g, bl, float(alpha)}); };
    auto addRound = [&](Point centre, double from, double to, float r, float g, float bl) {
        for (double angle = from; angle <= to; angle += step) {
            const double t = angle * radiansPerDegree;
            add(centre + Point{std::cos(t), std::sin(t)} * radius, r, g, bl);
        }
    };
    // At -270 degrees the dot lies 200 below the centre and at -90 it lies 200 above, which is
    // where the upper edge begins. Both limits are included, so each end gets 13 dots.
    addRound(a, -270, -90, 1, 0, 0);
    for (double x = a.x + along; x <= b.x; x += along) add({x, a.y - radius}, 0, 1, 0);
    addRound(b, -90, 90, 0, 0, 1);
    for (double x = b.x - along; x >= a.x; x -= along) add({x, a.y + radius}, 1, 1, 1);
}

void TestSpriteShader::testSnailCam() {
    constexpr double width = 256, height = width * 3.5 / 3;
    layer->add<Rect>(screen::CX, screen::CY, width, height)->setFillColor({0, 0.4f, 1, 0.5f});
    auto cam = layer->add<Rect>(screen::CX, screen::CY, width, height);
    cam->name = "cam";
    Effect& effect = *cam->fill().setEffect("snail_cam");
    image::setShapeSize(effect, {width, height}, {1, 1});
    effect.set("outlineColor", {1, 0, 0, 1});
    for (int angle = 0; angle <= 360; angle += 10) {
        // The distance grows evenly over one turn, from 83.3 to 168.7. The centre shift of width /
        // 12 balances this: at 90 degrees x is 126 and at 270 it is -126, so the curve stays 2
        // inside both sides of the 256 wide shape. The same holds at the top and bottom.
        const double t = angle * radiansPerDegree, rho = (1 + t / (2 * std::numbers::pi)) * (width / 3) - 2;
        const Point own{rho * std::sin(t) + width / 12, width / 12 - rho * std::cos(t)};
        addDotLater(angle / 10 + 1, cam->localToContent(own), {0, 1, 0, 0.5f});
    }
}

}  // namespace app
