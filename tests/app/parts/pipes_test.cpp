#include "parts_fixture.h"

using app::parts::Base;
using lib::Pose;

namespace {

class Pipes : public Parts {
protected:
    Base* addMarble(double x, double y) {
        app::PartRecord marble = app::catalogue().list("marbles").front();
        marble.transform->x = x;
        marble.transform->y = y;
        return machine->add(marble);
    }
    Base* addGate(double x, int filter) {
        app::PartRecord gate;
        gate.script = "block_pipe";
        gate.name = "assets/levels/export/beams/1-rect.json";
        gate.params.set("triggerFilter", {{"mask", filter}, {"category", filter}, {"groupIndex", 0}});
        gate.transform = Pose{x, 0, 0, 0.25, 0.25};
        return machine->add(gate);
    }
};

}  // namespace

// Two pipes in a row, slightly sloping: a marble that catches on a joint or falls through a wall does not arrive.
TEST_F(Pipes, LetMarblesRollThroughBothWays) {
    for (double slope : {-4.0, 4.0}) {
        for (double mirror : {1.0, -1.0}) {
            SCOPED_TRACE(testing::Message() << "slope " << slope << " mirror " << mirror);
            machine = std::make_unique<StandInMachine>();
            const double along = std::cos(slope * M_PI / 180), down = std::sin(slope * M_PI / 180);
            const double way = slope > 0 ? 1 : -1;
            for (double at : {-256.0, 0.0, 256.0})
                machine->add("rect_pipe", "beams/1-rect", "pipe", {at * along, at * down, slope, mirror, 0.25});
            Base* marble = addMarble(-way * 300 * along, -way * 300 * down);
            machine->start();
            machine->run(8);
            EXPECT_GT(marble->body->x() * way, 384);
            machine->stop();
        }
    }
}

TEST_F(Pipes, GateOpensForItsOwnMarbles) {
    Base* gate = addGate(0, 1);
    Base* marble = addMarble(0, -100);
    Base* follower = addMarble(0, -200);
    follower->triggerFilter.reset();
    for (int run = 0; run < 2; ++run) {
        machine->start();
        machine->run(1);
        EXPECT_GT(marble->body->y(), 100);
        EXPECT_GT(follower->body->y(), 100) << "open for everything";
        EXPECT_NEAR(gate->body->alpha(), 0.6, 1e-6);
        machine->stop();
        EXPECT_EQ(gate->body->alpha(), 1);
    }
}

TEST_F(Pipes, BoosterPushesAlongTheWayOnce) {
    machine->add("accelerate_pipe", "beams/1-rect", "accelerate", {0, 0, 0, 1, 0.25});
    Base* marble = addMarble(0, -100);
    machine->start();
    double fastest = 0;
    for (int tick = 0; tick < 40; ++tick) {
        machine->run(1 / 60.0);
        fastest = std::max(fastest, marble->body->body()->linearVelocity().y);
    }
    EXPECT_GT(fastest, 2000);
    EXPECT_LT(fastest, 4000);
}

TEST_F(Pipes, TilesAreOpenWhereTheyHaveNoWall) {
    for (int walls : {0, 1}) {
        machine = std::make_unique<StandInMachine>();
        app::PartRecord tile;
        tile.script = "tile_pipe";
        tile.name = "assets/levels/export/beams/1-rect.json";
        tile.params.set("tileType", walls);
        machine->add(tile);
        Base* marble = addMarble(0, -200);
        machine->start();
        machine->run(1);
        EXPECT_EQ(marble->body->y() > 200, walls == 0);
    }
}

TEST_F(Pipes, GateStaysShutForOthers) {
    addGate(0, 2);
    Base* marble = addMarble(0, -100);
    machine->start();
    machine->run(0.5);
    EXPECT_LT(marble->body->y(), -50);
}

TEST(TriggerFilters, MatchByGroupOrElseByBothMasks) {
    using app::filtersMatch;
    EXPECT_TRUE(filtersMatch({1, 3, 0}, {2, 1, 0}));
    EXPECT_FALSE(filtersMatch({1, 3, 0}, {2, 2, 0})) << "only one of them wants to";
    EXPECT_TRUE(filtersMatch({1, 0, 5}, {1, 0, 5}));
    EXPECT_FALSE(filtersMatch({1, 1, -5}, {1, 1, -5}));
    EXPECT_TRUE(filtersMatch({1, 1, -5}, {1, 1, 4}));
}

TEST_F(Pipes, MarbleIsADiscOfItsSize) {
    Base* marble = addMarble(10, 20);
    EXPECT_TRUE(marble->isMarble);
    EXPECT_NEAR(marble->getContentWH().x, 57.6, 1e-9);
    EXPECT_TRUE(marble->touchContains(10 + 28, 20));
    EXPECT_FALSE(marble->touchContains(10 + 25, 20 + 25));
    EXPECT_FALSE(marble->contains(10, 20)) << "connectors can't be pinned onto it";
}

TEST_F(Pipes, MarbleWithoutItsPictureIsLeftOut) {
    app::PartRecord marble = app::catalogue().list("marbles").front();
    marble.params.set("sheetInfo", {{"file", "assets/images/sprites/colors.png"}, {"fName", "no such frame"}});
    EXPECT_FALSE(machine->add(marble));
}
