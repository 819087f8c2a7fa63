/*
 * Turns and slides the control components with a simulated finger and checks the events they send.
 * The fixture's note() gives out a handler that copies each event into one list, so a test can
 * look at the whole series after the moves. Positions, angles and levels are checked both in those
 * events and on the object that was moved.
 */
#include <numbers>

#include "lib/spare/slider_stick_plus.h"
#include "lib/ui/component/joystick.h"
#include "lib/ui/component/slider_stick.h"
#include "lib/ui/component/steer.h"
#include "support/finger.h"

using namespace lib;
using platform::Bounds;
using platform::Rect;

namespace {

class Controls : public OnStage {
protected:
    // The finger stands at this angle about 500, 500.
    void turnTo(double degrees) {
        double a = degrees * std::numbers::pi / 180;
        finger.to(500 + 100 * std::cos(a), 500 + 100 * std::sin(a));
    }
    Control::Handler note() {
        return [this](ControlEvent& event) { told.push_back(event); };
    }
    std::vector<ControlEvent> told;
};

// Turns are told once they add up to a step: 3 degrees pass in silence, and at 6 the whole 6 are
// told. The arc length is that angle in radians times 20. From 178 to -176 the finger goes on by 6
// degrees, not back by 354, and the crank's rotation runs on to 184. Without a base the component
// refuses to be added.
TEST_F(Controls, CrankTellsStepsOfFiveDegreesAlsoAcrossTheSeam) {
    auto crank = show<Rect>(500, 500, 300, 300), pivot = show<Rect>(500, 500, 2, 2);
    Component::add<Joystick>(crank, {.base = pivot, .onControl = note()});
    finger.down(600, 500);
    turnTo(3);
    EXPECT_TRUE(told.empty());
    turnTo(6);
    ASSERT_EQ(told.size(), 1u);
    EXPECT_NEAR(told[0].deltaAngle, 6, 1e-9);
    EXPECT_NEAR(told[0].deltaArcLength, 6 * std::numbers::pi * 20 / 180, 1e-9);
    EXPECT_EQ(told[0].deltaTime, 17);
    turnTo(178);
    turnTo(-176);
    EXPECT_NEAR(told.back().deltaAngle, 6, 1e-9);
    EXPECT_NEAR(crank->rotation(), 184, 1e-9);
    EXPECT_THROW(Component::add<Joystick>(pivot, {}), std::logic_error);
}

// The region is a line from 0 to 200 at height 100, and a slider without one throws. At x 50 the
// value is 50 / 200 = 0.25, and the finger's height of 130 is ignored. Beyond the end the knob
// stays at 200, so the move from 400 to 450 is told with a distance of 0.
TEST_F(Controls, KnobStaysOnItsLine) {
    auto knob = show<Rect>(0, 100, 40, 40);
    EXPECT_THROW(Component::add<Slider>(knob, {}), std::logic_error);
    Component::add<Slider>(knob, {.region = Bounds{0, 100, 200, 100, false}, .onControl = note()});
    finger.down(0, 100);
    finger.to(50, 130);
    EXPECT_EQ(told.back().value, 0.25);
    EXPECT_EQ(told.back().deltaDistance, 50);
    EXPECT_EQ(knob->y(), 100);
    finger.to(400, 100);
    finger.to(450, 100);
    EXPECT_EQ(knob->x(), 200);
    EXPECT_EQ(told.back().deltaDistance, 0);
    finger.up();

    // Switched off and on again it is as it was.
    Component::disable<Slider>(knob);
    finger.down(200, 100);
    finger.to(150, 100);
    finger.up();
    EXPECT_EQ(knob->x(), 200);
    Component::enable<Slider>(knob);
    finger.down(200, 100);
    finger.to(150, 100);
    EXPECT_EQ(told.back().value, 0.75);
    finger.up();
}

// Four levels over 200 units put the stops 50 apart. The finger at 60 is nearest to stop 1, at 80
// and 90 to stop 2, so the last move tells nothing new. After the release the lever glides from 90
// to the stop at 100.
TEST_F(Controls, LeverTellsOtherStepsAndGlidesToTheNearest) {
    auto lever = show<Rect>(0, 100, 40, 40);
    Component::add<SliderStick>(lever, {.level = 4, .region = Bounds{0, 100, 200, 100, false}, .onControl = note()});
    finger.down(0, 100);
    for (double x : {60, 80, 90}) finger.to(x, 100);
    ASSERT_EQ(told.size(), 2u);
    EXPECT_EQ(told[0].level, 1);
    EXPECT_EQ(told[1].level, 2);
    EXPECT_EQ(told[1].value, 0.5);
    finger.up();
    ticks(25);
    EXPECT_NEAR(lever->x(), 100, 1e-6);
}

// The lever stands 100 above the origin, which is the radius of its arc. A ratio of 0.75 gives -60
// + 0.75 * 120 = 30 degrees and x = 500 + 100 * sin 30 = 550. Level 2 of 4 is the middle, 0
// degrees. Positions set by program reach onUpdate but not onControl, so the finger's move alone
// is in told.
TEST_F(Controls, LeverOnAnArcIsSetByFingerAndProgram) {
    auto lever = show<Rect>(500, 400, 60, 60);
    std::vector<double> rotations;
    auto* stick = Component::add<SliderStickPlus>(
        lever, {.lowAngle = -60, .highAngle = 60, .level = 4, .origin = platform::Point{500, 500}, .onControl = note(),
                .onUpdate = [&](ControlEvent& event) { rotations.push_back(event.rotation); }});
    stick->setLevelRatio(0.75);
    EXPECT_EQ(lever->rotation(), 30);
    EXPECT_NEAR(lever->x(), 550, 1e-9);
    stick->setLevel(2);
    EXPECT_NEAR(lever->y(), 400, 1e-9);
    finger.down(500, 400);
    finger.to(900, 500);  // far beyond the end
    ASSERT_EQ(told.size(), 1u);
    EXPECT_EQ(told[0].level, 4);
    EXPECT_EQ(told[0].levelRatio, 1);
    EXPECT_EQ(rotations, (std::vector<double>{30, 0, 60}));
}

TEST_F(Controls, WheelTellsWhereItStandsAndSpringsBack) {
    auto wheel = show<Rect>(500, 500, 300, 300);
    Component::add<Steer>(wheel, {.onControl = note()});
    finger.down(600, 500);
    for (double angle : {7, 35, 36, 75, 90}) turnTo(angle);
    ASSERT_EQ(told.size(), 5u);
    EXPECT_EQ(told[1].value, 0);  // 7 degrees are none
    EXPECT_EQ(told[2].direction, 1);
    EXPECT_NEAR(told[2].value, 0.5, 1e-9);
    EXPECT_NEAR(wheel->rotation(), 75, 1e-9);  // the limit was passed by one step
    // The value told on release is 0 at once, while the wheel itself needs further ticks to turn
    // back from 75 degrees.
    finger.up();
    EXPECT_EQ(told.back().value, 0);
    EXPECT_EQ(told.back().phase, platform::TouchPhase::ended);
    ticks(25);
    EXPECT_NEAR(wheel->rotation(), 0, 1e-6);
}

}  // namespace
