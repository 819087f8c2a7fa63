#include "lib/graphics/shader.h"
#include "picture_test.h"
#include "platform/drawing/renderer.h"

using namespace platform;

namespace {

const double sheetWidth = 64;

class Shapes : public PictureTest {
protected:
    void SetUp() override {
        PictureTest::SetUp();
        lib::defineEffects();
    }

    Ref<Rect> body(const std::string& effect, double width, double height) {
        root->removeChildren();
        auto made = root->add<Rect>(width, height);
        made->setFillColor({1, 0, 0, 1});
        Effect* shape = made->fill().setEffect(effect);
        EXPECT_TRUE(shape) << effect;
        if (shape) shape->set("wh_tiling", {width, height, width / sheetWidth, height / sheetWidth});
        return made;
    }
};

}  // namespace

TEST_F(Shapes, EveryEffectCompiles) {
    lib::defineCustomMultiPass("gear", "voronoi");
    testing::internal::CaptureStderr();
    renderer().prepareEffects();
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}

// Red is the material, green the outline: both run over into their neighbours within one unit.
TEST_F(Shapes, OutlineStandsTwoUnitsInsideTheBody) {
    auto part = body("rectangle", 204, 104);
    part->fill().effect()->set("outlineColor", {0, 1, 0, 1});
    part->setX(0.5);  // pixels are centred on whole units
    auto expect = [&](const Picture& picture, double inside, Pixel wanted) {
        Pixel seen = picture.at(-101.5 + inside, 0);
        EXPECT_NEAR(seen.a, wanted.a, 8) << inside;
        if (wanted.a < 200) return;
        EXPECT_NEAR(seen.r, wanted.r, 8) << inside;
        EXPECT_NEAR(seen.g, wanted.g, 8) << inside;
    };
    Picture picture = look(110, 60);
    expect(picture, 1, {0, 0, 0, 0});
    expect(picture, 2, {0, 255, 0, 128});
    expect(picture, 3, {0, 255, 0, 255});
    expect(picture, 5, {128, 128, 0, 255});
    expect(picture, 6, {255, 0, 0, 255});
}

TEST_F(Shapes, OutlineKeepsItsWidthWhenTheViewIsZoomed) {
    for (double zoom : {0.25, 1.0, 4.0}) {
        auto part = body("rectangle", 80 / zoom + 4, 80 / zoom + 4);
        part->fill().effect()->set("outlineColor", {0, 1, 0, 1});
        root->setScale(zoom, zoom);
        root->setViewZoom(zoom);
        Picture picture = look(60, 60);
        double green = 0;
        for (int x = -59; x < 0; ++x)
            if (Pixel seen = picture.at(x, 0); seen.a > 0) green += seen.g / 255.0 * seen.a / 255;
        EXPECT_NEAR(green, 3, 0.2) << zoom;
    }
}

TEST_F(Shapes, AClearOutlineIsADarkerSeamOfTheMaterialButNotOnPipes) {
    body("rectangle", 100, 100)->fill().effect()->set("outlineColor", {0, 0, 1, 0});
    EXPECT_NEAR(look(60, 60).at(-46.5, 0).r, 182, 10);
    body("rect_pipe", 100, 100)->fill().effect()->set("outlineColor", {0, 0, 1, 0});
    EXPECT_EQ(look(60, 60).at(0, -45.5).r, 0);
    body("rectangle", 100, 100)->fill().effect()->set("outlineWidth", 0);
    EXPECT_EQ(look(60, 60).at(-47, 0).r, 255);
}

// A marble's way is told by the part's geometry, so the picture has to end where that does: each shape has points
// that lie just within its edge and just outside.
TEST_F(Shapes, CoverWhatTheyShould) {
    struct Case {
        const char* effect;
        double width, height;
        const char* parameter;
        std::vector<double> values;
        std::vector<Point> covered, clear;
    };
    auto by = [](double width, std::vector<double> lengths) {
        for (double& length : lengths) length /= width;
        return lengths;
    };
    const Case cases[] = {
        {"sd_circle", 204, 204, "", {}, {{98.5, 0}, {69, 69}}, {{101.5, 0}, {73, 73}}},
        {"sd_ellipse", 244, 144, "", {}, {{118.5, 0}, {0, 68.5}, {0, 0}}, {{121, 0}, {90, 50}}},
        {"sd_half_circle", 244, 124, "", {}, {{0, -58.5}, {0, 58.5}}, {{0, -61.5}, {0, 61.5}}},
        {"capsule", 244, 84, "", {}, {{118.5, 0}, {0, 38.5}}, {{115, 35}, {0, 41.5}}},
        {"capsule_hole", 244, 144, "hole", {180 / 244.0, 80 / 144.0}, {{91, 0}, {0, 41}}, {{87, 0}, {0, 37}}},
        {"triangle", 200, 160, "trianglePoint", {-1, 1, -1, -1}, {{0, 0}, {-98.5, 70}}, {{0, -4}, {50, 30}}},
        {"trapezoid", 244, 124, "rab", {0.5, 1}, {{-117, 28}, {117, 56}}, {{-117, 34}, {-60, 60}}},
        {"rounded_cone", 244, 124, "rab", {0.5, 1}, {{118.5, 0}, {-118.5, 0}}, {{-117, 20}, {116, 40}}},
        {"rhombus", 204, 204, "", {}, {{98, 0}, {49, 49}}, {{53, 53}, {102, 0}}},
        {"rect_pipe", 204, 68, "", {}, {{101, 0}, {0, 30.5}, {-101, 30}}, {{0, 33.5}}},
        {"tile_pipe", 200, 200, "tileInfo", {0, 70, 64, 64}, {{0, -97}, {99, 99}, {-99, 0}}, {{0, -99.5}}},
        {"house_pipe", 200, 200, "cross", {64, 0}, {{99, 99}, {-99, -99}, {0, -99}}, {}},
        {"tee_pipe", 200, 128, "cross", {64, 0}, {{99, -32}, {0, 63}, {30.5, 40}}, {{33.5, 40}, {60, 3}}},
        {"cross_pipe", 200, 200, "cross", {64, 0}, {{99, 0}, {0, 99}, {30.5, 60}}, {{33.5, 60}, {34, 34}}},
        {"slope_pipe", 200, 200, "cross", {64, 0}, {{-99, -95}, {-99, -40}, {99, 95}}, {{-99, -30}, {99, 30}}},
        {"funnel_pipe", 240, 120, "ring", by(240, {32, 64}), {{0, 58}, {0, -59}, {118, -58}}, {{90, 40}}},
        {"circle_ring", 200, 200, "ring", by(200, {48, 1}), {{97, 0}, {51.5, 0}}, {{99, 0}, {48.5, 0}}},
        {"rainbow_ring", 200, 200, "ring", by(200, {48, 1}), {{97, 0}, {51.5, 0}}, {{99, 0}, {48.5, 0}}},
        {"quarter_circle_pipe", 200, 200, "ring", by(200, {64, 1}), {{-98, -99}, {-38, -99}}, {{-34, -99}}},
        {"quarter_circle_ring", 204, 204, "ring", by(204, {48, 1}), {{-98, -98}, {-53.5, -98}},
         {{-50, -98}, {-98, -101.5}}},
        {"half_circle_pipe", 240, 120, "ring", by(240, {64, 1}), {{118.5, -59.5}, {0, 58.5}, {0, -2.5}}, {{0, -6}}},
        {"half_circle_ring", 244, 124, "ring", by(244, {48, 1}), {{118, -58}, {0, 58.5}}, {{118, -61.5}, {0, 10.5}}},
        {"launcher_shell", 400, 400, "ring", by(400, {48, 192}), {{0, -196}, {101, 165}}, {{0, 196}, {95, 165}}},
        {"organizer_shell", 240, 240, "ring", by(240, {48, 64}), {{36.5, -110}, {36.5, 110}}, {{32, -110}, {0, 0}}},
        {"curved_block", 204, 204, "ring", by(204, {48, 1}), {{-10, 10}, {-98, -98}}, {{-5.5, 5.5}, {0, -90}}},
        {"curved_alternator", 204, 204, "ring", {0, 1}, {{0, -97}, {94, 98}}, {{20, -60}, {-20, -60}}},
        {"curved_corner", 224, 224, "ring", by(224, {48, 96}), {{-63.5, -100}, {-50.5, 50.5}},
         {{-60.5, -100}, {-46.5, 46.5}}},
        {"elbow_corner", 244, 244, "ring", by(244, {48, 160}), {{-73.5, -100}, {-6.5, -100}, {38.5, -100}},
         {{-70.5, -100}, {-9.5, -100}, {41.5, -100}, {118, 40}}},
        {"cross", 204, 204, "", {}, {{14.5, 98}, {98, 14.5}}, {{17.5, 50}, {50, 17.5}}},
        {"shape_L", 204, 104, "", {}, {{-53.5, -45}, {98, 3.5}}, {{-50.5, -45}, {98, 0}}},
        {"shape_T", 204, 204, "", {}, {{22.5, -98}, {98, 53.5}}, {{25.5, -90}, {98, 50.5}}},
        {"shape_U", 204, 204, "", {}, {{98, -98}, {-98, -98}, {0, 53.5}}, {{0, 50.5}, {50, -98}}},
        {"shape_ll", 204, 204, "", {}, {{98, 98}, {-98, -98}}, {{0, 98}, {0, -98}}},
        {"alternator", 200, 200, "", {}, {{6.5, -98}, {0, 0}, {90, 98}}, {{9.5, -90}, {60, 20}}},
        {"bone", 244, 64, "", {}, {{118.5, 0}, {0, 20.5}, {90, 28.5}}, {{0, 23.5}}},
        {"snail_cam", 216, 251, "", {}, {{18, 20}, {10, -115}}, {{30, -110}, {-100, -110}}},
        {"pointed_shape", 244, 84, "point", {1, 0.75}, {{-117, -38}, {117, -14}, {0, 38.5}}, {{117, -21}}},
        {"pointed_shape_middle", 244, 164, "", {}, {{118, -26}, {0, -77}}, {{118, -36}, {60, -70}}},
        {"pointed_shape_middle2", 204, 164, "point", {0.3, 36}, {{98, 50}, {0, -72}}, {{98, 46}, {30, 0}}},
        {"gear", 200, 200, "gear", {82.37, 16.86, 45, 8}, {{96.5, 0}, {66.5, 27.5}}, {{99.5, 0}, {74, 30.6}}},
        {"organizer_kernel", 200, 200, "gear", {16, 16, 64, 4}, {{69, 69}, {63, 0}}, {{68.5, 0}, {0, 80}}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.effect);
        Effect* effect = body(c.effect, c.width, c.height)->fill().effect();
        if (!effect) continue;
        effect->setComponent("outlineWidth", std::string(c.effect) == "triangle" ? 2 : 0, 3);
        if (*c.parameter) effect->set(c.parameter, c.values);
        Picture picture = look(c.width / 2 + 4, c.height / 2 + 4);
        for (Point p : c.covered) EXPECT_GT(picture.at(p.x, p.y).a, 128) << p.x << ", " << p.y;
        for (Point p : c.clear) EXPECT_LT(picture.at(p.x, p.y).a, 128) << p.x << ", " << p.y;
    }
}

// Whatever a caller gives, nothing but the outline's two units may be left of a shape, and never a full box.
TEST_F(Shapes, SizesOfNothingShowNothing) {
    for (const char* effect : {"rectangle", "sd_ellipse", "triangle", "trapezoid", "rounded_cone", "rhombus", "gear",
                               "curved_block", "pointed_shape_middle", "snail_cam"}) {
        auto part = body(effect, 60, 60);
        part->fill().effect()->set("wh_tiling", {0, 0, 0, 0});
        EXPECT_EQ(look(40, 40).at(5, 5).a, 0) << effect;
    }
    auto part = body("triangle", 100, 100);  // all corners at one place
    part->fill().effect()->set("trianglePoint", {0.5, 0.5, 0.5, 0.5});
    part->fill().effect()->set("outlineWidth", {0.5, 0.5, 6});
    Picture picture = look(60, 60);
    EXPECT_GT(picture.at(23, 23).a, 128);
    EXPECT_EQ(picture.at(-20, -20).a, 0);
}

TEST_F(Shapes, PipesMeetWithoutAGap) {
    root->removeChildren();
    for (double x : {-50.3, 49.7}) {  // not on whole pixels
        auto pipe = root->add<Rect>(x, 0, 100, 68);
        pipe->setFillColor({1, 0, 0, 1});
        pipe->fill().setEffect("rect_pipe")->set("wh", {100, 68});
    }
    Picture picture = look(60, 40);
    for (double x = -5; x < 5; ++x) EXPECT_EQ(picture.at(x, 0).a, 255) << x;
}

TEST_F(Shapes, BreakInPieces) {
    const EffectDefinition* breaking = lib::defineCustomMultiPass("sd_circle", "voronoi");
    ASSERT_TRUE(breaking);
    EXPECT_EQ(lib::defineCustomMultiPass("sd_circle", "voronoi"), breaking);
    EXPECT_FALSE(lib::defineCustomMultiPass("no such shape", "voronoi"));
    auto part = root->add<Rect>(200, 200);
    part->setFillColor({1, 0, 0, 0.5});
    auto coverage = [&] {
        Picture picture = look(100, 100);
        double sum = 0;
        for (std::size_t i = 3; i < picture.rgba.size(); i += 4) sum += picture.rgba[i] / 255.0;
        return sum;
    };
    part->fill().setEffect("sd_circle")->set("wh", {200, 200});
    double whole = coverage();
    Effect* effect = part->fill().setEffect(breaking->name);
    effect->set("sd_circle.wh", {200, 200});
    effect->set("voronoi.wh", {200, 200});
    EXPECT_NEAR(coverage(), whole, whole * 0.001);
    effect->set("voronoi.gap", 0.2);
    EXPECT_LT(coverage(), whole * 0.8);
    EXPECT_GT(coverage(), whole * 0.2);
    effect->set("voronoi.gap", 1.5);
    EXPECT_EQ(coverage(), 0);
}

TEST_F(Shapes, HintsChangeTheirColourEverySecond) {
    auto thing = make<Rect>(40, 40);
    auto picture = Canvas::create(60, 60, 60, 60);
    picture->draw(thing);
    picture->refresh();
    auto hint = root->add<Rect>(60, 60);
    hint->fill().setTexture(picture);
    Effect* effect = hint->fill().setEffect("blinked_outline");
    effect->set("wh", {60, 60});
    effect->set("color1", {1, 0, 0, 1});
    effect->set("color2", {0, 1, 0, 1});
    for (int second = 0; second < 3; ++second) {
        bool isEven = static_cast<long>(now() / 1000) % 2 == 0;
        Pixel edge = look(30, 30).at(-20, 0);
        EXPECT_EQ(edge.g, isEven ? 255 : 0);
        EXPECT_EQ(edge.r, isEven ? 0 : 255);
        EXPECT_EQ(look(30, 30).at(0, 0).a, 0);
        for (int i = 0; i < 60; ++i) loop().tick();
    }
}

TEST_F(Shapes, GridFollowsTheWorld) {
    auto paper = root->add<Rect>(600, 400);
    paper->setFillColor({1, 0, 0, 1});
    Effect* grid = paper->fill().setEffect("grid3");
    // The world's origin stands at 10, 20 and is twice as large.
    grid->set("whOffset", {600, 400, -300 - 10.5, -200 - 20.5});
    grid->set("zoom", {0.5, 2});
    grid->set("strokeWidth", {64, 0.5, 0, 0});
    grid->set("axisColor", {0, 1, 0, 1});
    Picture picture = look(300, 200);
    EXPECT_GT(picture.at(10 + 128, 80).r, 200);
    EXPECT_EQ(picture.at(10 + 64, 80).a, 0);
    EXPECT_GT(picture.at(10, 80).g, 200) << "every fourth line is an axis";
}

TEST_F(Shapes, ParametersStayWithinTheirBounds) {
    auto water = root->add<Rect>(100, 100);
    lib::reflection(water, 3);
    EXPECT_EQ(water->fill().effect()->get("waterLevel"), 1);
    lib::crunchy_gradient(water, {-1, 0.5, 0, 1});
    EXPECT_EQ(water->fill().effect()->get("color_r"), 0);
    EXPECT_EQ(water->fill().effect()->get("color_g"), 0.5);
    water->fill().setEffect("outline")->set("color", {2, 0, 0, 1});
    EXPECT_EQ(water->fill().effect()->get("color"), 1);
}
