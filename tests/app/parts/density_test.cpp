#include "app/ui/scene_build/machine/spare/density.h"

#include "app/ui/scene_build/scripts/connector.h"
#include "platform/drawing/renderer.h"
#include "support/machine_test.h"

using namespace app;
using platform::Point;

namespace {

class OneRun : public MachineTest {};

}  // namespace

// Three parts: two held together by a pin, of which one has a material; and one by itself.
TEST_F(OneRun, PinnedPartsWeighTheSame) {
    parts::Base* wood = put(beam(0, 0, 200, 100));
    parts::Base* plain = put(beam(100, 0, 400, 100, ""));
    parts::Base* alone = put(beam(0, 600, 400, 100, ""));
    put(pin(50, 0));
    const auto weigh = [&](parts::Base* part) {
        machine.start();
        const double mass = part->body->body()->mass();
        machine.stop();
        return mass;
    };
    const double before = weigh(plain), half = (wood->getEstimateMass() + plain->getEstimateMass()) / 2;
    EXPECT_EQ(plain->getArea(), 40000);
    calcDensity(machine.list());
    machine.start();
    EXPECT_NEAR(plain->body->body()->mass() / before, half / plain->getEstimateMass(), 0.01);
    EXPECT_NEAR(alone->body->body()->mass() / before, 1, 0.01);
    machine.stop();
    EXPECT_NEAR(weigh(plain), before, 1e-6) << "for one run only";

    plain->clearPins(machine);  // it lies on top
    EXPECT_EQ(machine.list().size(), 3u);
}

TEST_F(OneRun, ACamShowsWhereItTurns) {
    parts::Base* cam = put(partRecord("snail_cam", "beams/1-rect", {0, 0, 0, 1, 1}, "wood"));
    ASSERT_TRUE(cam && cam->center());
    const Point before = cam->center()->position(), middle = cam->getMassCenter();
    machine.start();
    play(0.05);
    EXPECT_TRUE(cam->center()->isVisible());
    EXPECT_NEAR(platform::distance(cam->getMassCenter(), middle), 0, 20);
    play(0.5);  // it falls, and the dot with it
    EXPECT_GT(cam->getMassCenter().y, middle.y + 50);
    machine.stop();
    EXPECT_NEAR(platform::distance(cam->center()->position(), before), 0, 1e-6);
}
