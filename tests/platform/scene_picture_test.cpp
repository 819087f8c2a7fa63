/*
 * Fills one headless screen with texts, a clipped list, blended circles and a heap of falling
 * bodies, then draws it and saves the result as a PNG. The helpers add to the shared stage, where
 * later objects lie over earlier ones, so the mat goes in first. Only the pile is handed back to
 * the test, which checks where its bodies came to rest before the frame is drawn.
 */
#include <gtest/gtest.h>

#include "platform/display/shapes.h"
#include "platform/drawing/renderer.h"
#include "platform/physics/physics.h"
#include "platform/program/loop.h"
#include "support/folders.h"

using namespace platform;

namespace {

const Color ink = Color::fromHex("#1b2a41"), paper = Color::fromHex("#fffaf0"), mat = Color::fromHex("#3b82b8");
const char* const colors[] = {"#e4572e", "#f5a623", "#7ed321", "#17bebb", "#6a4c93", "#ff7aa2"};

Ref<Rect> sheet(double x, double y, double width, double height) {
    auto made = stage()->add<Rect>(x, y, width, height);
    made->setFillColor(paper);
    made->cornerRadius = 24;
    made->strokeWidth = 6;
    made->strokeColor = ink;
    return made;
}

void addTexts() {
    sheet(520, 330, 900, 540);
    double y = 130;
    for (const char* text : {"Pomi Rollway", "你好,推荐 投诉", "مرحبا بالعالم", "ok 👍 🎉"}) {
        auto line = stage()->add<Text>(text, TextOptions{"sans bold", 72});
        line->setPosition(520, y);
        line->setFillColor(ink);
        y += 130;
    }
}

// A list that is longer than its window, scrolled half a row.
void addScroll() {
    sheet(1500, 330, 700, 540);
    auto window = stage()->add<Container>(640, 480);
    window->setPosition(1500, 330);
    auto list = window->add<Group>();
    list->setY(-40);
    for (int i = 0; i < 8; ++i) {
        // Positions are centres, so the window shows -240 to 240. With the list at -40, the row
        // for i = 6 is centred on 6 * 90 - 240 - 40 = 260 and spans 220 to 300: the lower edge
        // must cut through it.
        auto row = list->add<Rect>(0, i * 90 - 240, 620, 80);
        row->setFillColor(Color::fromHex(colors[i % 6]));
        row->cornerRadius = 16;
        auto label = list->add<Text>("row " + std::to_string(i + 1), TextOptions{"sans", 40});
        label->setPosition(0, i * 90 - 240);
    }
}

void addBlends() {
    int x = 160;
    for (Blend blend : {Blend::normal, Blend::add, Blend::multiply, Blend::screen}) {
        for (int i = 0; i < 3; ++i) {
            auto circle = stage()->add<Circle>(70);
            // The middle circle sits 80 higher than its neighbours. Centres are at most 92 apart
            // and the radius is 70, so each pair overlaps and the blend shows.
            circle->setPosition(x + (i - 1) * 45, 800 + (i == 1 ? -40 : 40));
            circle->setFillColor({i == 0 ? 0.9f : 0.2f, i == 1 ? 0.9f : 0.2f, i == 2 ? 0.9f : 0.2f, 0.8f});
            circle->fill().blend = blend;
        }
        x += 250;
    }
}

std::vector<Ref<DisplayObject>> addPile() {
    auto wall = [](double x, double y, double width, double height) {
        auto made = stage()->add<Rect>(x, y, width, height);
        made->setFillColor(ink);
        physics().addBody(made, BodyType::fixed, {Fixture{}});
    };
    wall(1024, 1480, 1800, 40);
    wall(124, 1250, 40, 500);
    wall(1924, 1250, 40, 500);
    std::vector<Ref<DisplayObject>> pile;
    for (int i = 0; i < 60; ++i) {
        Ref<Shape> thing;
        Fixture fixture;
        if (i % 2) {
            thing = stage()->add<Circle>(36);
            fixture.radius = 36;
        } else {
            thing = stage()->add<Rect>(90, 60);
        }
        // Fifteen to a row, each row 100 lower and 20 further right: i = 16 starts at 220 + 115 +
        // 20 = 355, 1000. An odd row length also puts circles under boxes.
        thing->setPosition(220 + i % 15 * 115 + i / 15 * 20, 900 + i / 15 * 100);
        thing->setRotation(i * 17);
        thing->setFillColor(Color::fromHex(colors[i % 6]));
        thing->strokeWidth = 5;
        thing->strokeColor = ink;
        physics().addBody(thing, BodyType::dynamic, {fixture});
        pile.push_back(thing);
    }
    return pile;
}

}  // namespace

// Everything on one screen. The picture lies in the build folder: look at it after a change to the drawing.
TEST(ScenePicture, HoldsEverythingAtOnce) {
    Settings settings;
    settings.isHeadless = true;
    ASSERT_TRUE(loop().start(settings));
    stage()->add<Rect>(1024, 768, 2048, 1536)->setFillColor(mat);
    addTexts();
    addScroll();
    addBlends();
    physics().start();
    auto pile = addPile();
    for (int i = 0; i < 300; ++i) loop().tick();
    for (const auto& thing : pile) {
        EXPECT_GT(thing->y(), 1000);
        // The floor's top is at 1480 - 20 = 1460. A box lying flat rests 30 above it, a circle 36,
        // so 1431 leaves one unit for sinking in.
        EXPECT_LT(thing->y(), 1460 - 29);
    }
    loop().draw();
    EXPECT_TRUE(renderer().savePicture(std::string(buildFolder) + "/platform_scene.png"));
    // The pile alone has 60 shapes, so this holds only if shapes share draw calls.
    EXPECT_LT(renderer().lastFrame().drawCalls, 60);
    loop().end();
}
