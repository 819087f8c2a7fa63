#include "lib/graphics/shader.h"
#include "lib/graphics/trail_renderer.h"
#include "picture_test.h"

using namespace platform;

namespace {

class Trail : public PictureTest {
protected:
    void SetUp() override {
        PictureTest::SetUp();
        lib::defineEffects();
    }
};

}  // namespace

TEST_F(Trail, FollowsFadesAndEnds) {
    auto marble = make<Rect>(10, 10);  // not in the picture
    lib::TrailRenderer trail(marble, {root, "#ff0000", 0.4});
    for (int i = 0; i <= 10; ++i) {
        marble->setPosition(-100 + 20 * i, 0);
        trail.enterFrame({i * 10.0});
    }
    Picture picture = look(120, 40);
    EXPECT_NEAR(picture.at(98, 0).a, 0.4 * 255, 4);
    EXPECT_NEAR(picture.at(0, 0).a, 0.2 * 255, 4);
    EXPECT_LT(picture.at(-98, 0).a, 4);
    EXPECT_GT(picture.at(98, 12).a, 90) << "28 wide";
    EXPECT_EQ(picture.at(98, 16).a, 0);

    marble->setX(104);  // too slow to count
    trail.enterFrame({560});
    trail.enterFrame({561});
    picture = look(120, 40);
    EXPECT_EQ(picture.at(0, 0).a, 0);
    EXPECT_GT(picture.at(98, 0).a, 90);
    trail.enterFrame({600});
    EXPECT_EQ(root->numChildren(), 0);
}

TEST_F(Trail, StopForgets) {
    auto marble = make<Rect>(10, 10);
    lib::TrailRenderer trail(marble, {root});
    trail.start();
    trail.start();
    for (int i = 0; i < 5; ++i) {
        marble->translate(20, 0);
        loop().tick();
    }
    EXPECT_EQ(root->numChildren(), 1);
    trail.stop();
    EXPECT_EQ(root->numChildren(), 0);
    trail.start();
    loop().tick();
    EXPECT_EQ(root->numChildren(), 0) << "one point is no ribbon";
    marble->removeSelf();
    loop().tick();
}

// The red line of a marble that was put back: all of it goes 100 ms later.
TEST_F(Trail, LineThatIsGivenWhole) {
    lib::TrailRenderer trail(nullptr, {root, "#ff0000"});
    trail.addPointsEvenly({-100, 0}, {100, 0}, 64, -400);
    double start = now();
    trail.enterFrame({start + 99});
    EXPECT_EQ(root->numChildren(), 1);
    trail.enterFrame({start + 100});
    EXPECT_EQ(root->numChildren(), 0);
}

// Smooth ones cut the corners, and are faint while they are short.
TEST_F(Trail, SmoothOnes) {
    auto marble = make<Rect>(10, 10);
    lib::TrailRenderer trail(marble, {.parent = root, .trailAlpha = 1, .spacing = 16});
    for (int i = 0; i <= 20; ++i) {
        marble->setPosition(-100 + 10 * i, i % 2 ? -20 : 20);
        trail.enterFrame({i * 10.0});
    }
    Picture picture = look(120, 40);
    EXPECT_GT(picture.at(0, 0).a, 10);
    EXPECT_EQ(picture.at(0, 28).a, 0) << "14 wide on either side of the places themselves, it would be there";
    EXPECT_LT(picture.at(80, 0).a, 128);
    for (double time : {1000, 1001, 1002, 1600}) trail.enterFrame({time});
    EXPECT_EQ(root->numChildren(), 0);
}
