#include "app/ui/scene_build/machine/arm_groups.h"
#include "support/machine_test.h"

using namespace app;
using parts::Base;

namespace {

class Arms : public MachineTest {};

TEST_F(Arms, AGroupFallsApartWhereAMemberIsDestroyed) {
    std::vector<ArmGroups::Body*> bodies;
    for (int i = 0; i < 5; ++i) bodies.push_back(put(beam(200 * i, 0, 100, 100)));
    ArmGroups arms;
    for (int i = 0; i < 4; ++i) arms.add({bodies[i], bodies[i + 1]});
    arms.add({bodies[0], bodies[4], bodies[2]});  // a ring; the third body under an arm is not held
    EXPECT_EQ(arms.groupOf(bodies[2]).size(), 5u);
    arms.remove(bodies[1]);
    EXPECT_EQ(arms.groupOf(bodies[2]).size(), 4u) << "still held from the other side";
    arms.remove(bodies[3]);
    EXPECT_EQ(arms.groupOf(bodies[0]).size(), 2u);
    EXPECT_EQ(arms.groupOf(bodies[2]).size(), 1u);
    EXPECT_TRUE(arms.groupOf(bodies[3]).empty());
}

// A frame of two beams, held in the air. A third beam hangs on the level one and swings down against the upright one.
TEST_F(Arms, ABeamPinnedOntoAGroupSwingsThroughItsMembersOfTheSameMaterial) {
    for (std::string material : {"wood", "steel"}) {
        machine.edit({beam(600, 500, 600, 32), beam(700, 640, 32, 300, material), beam(630, 520, 300, 24),
                      arm(400, 500), arm(700, 505), pin(490, 510)});
        machine.start();
        play(0.8);
        double angle = machine.list()[2]->body->rotation();
        EXPECT_EQ(angle > 80, material == "wood") << angle;
        machine.stop();
        while (!machine.list().empty()) machine.remove(machine.list()[0], false);
    }
}

PartRecord gear(const std::string& script, double x) {
    PartRecord record = partRecord(script, "beams/anchored-gear", {x, 500});
    record.params = PartParams({{"isMotorEnabled", true}, {"maxMotorTorque", 4300000}, {"motorSpeed", 180}});
    return record;
}

TEST_F(Arms, AGearTurnsOnThePartBeneathItOrInPlace) {
    machine.edit({gear("gear", 300), beam(900, 500, 300, 64), gear("gear", 900), gear("force_gear_left_right", 1500)});
    machine.start();
    play(0.4);
    EXPECT_NEAR(machine.list()[0]->body->y(), 500, 0.1);
    EXPECT_NEAR(machine.list()[0]->body->rotation(), 72, 5);
    EXPECT_GT(machine.list()[2]->body->y(), 550);
    double furthest = 0;
    for (int i = 0; i < 240; ++i) {
        play(1 / 60.0);
        furthest = std::max(furthest, std::abs(machine.list()[3]->body->rotation()));
    }
    EXPECT_NEAR(furthest, 90, 10) << "it swings";
    machine.stop();
}

// The teeth fit at 228; a child's finger is less exact.
TEST_F(Arms, GearsWithTheirOwnAxlesTurnEachOtherAtAlmostTheRightDistance) {
    for (double distance = 212; distance <= 240; ++distance) {
        PartRecord idle = gear("gear", 300 + distance);
        idle.params = {};
        machine.edit({gear("gear", 300), idle});
        machine.start();
        play(2);
        EXPECT_GT(machine.list()[0]->body->rotation(), 240) << distance;
        EXPECT_LT(machine.list()[1]->body->rotation(), -240) << distance;
        machine.stop();
        while (!machine.list().empty()) machine.remove(machine.list()[0], false);
    }
}

}  // namespace
