#include "app/ui/scene_build/marble_board.h"
#include "support/machine_test.h"

using namespace app;
using parts::Base;

namespace {

// A seesaw on a pin, a plank welded to a post, and something that falls on them.
std::vector<PartRecord> smallMachine() {
    return {beam(600, 800, 600, 32, "wood"),  pin(600, 800),          beam(820, 300, 64, 64, "steel"),
            beam(1400, 700, 400, 32, "wood"), arm(1250, 700), beam(1250, 760, 32, 200, "wood")};
}

std::vector<platform::Point> places(const MachineManager& machine) {
    std::vector<platform::Point> places;
    for (Base* part : machine.list())
        if (!part->isConnector) places.push_back(part->body->position());
    return places;
}

double furthest(const std::vector<platform::Point>& a, const std::vector<platform::Point>& b) {
    double most = 0;
    for (std::size_t i = 0; i < a.size(); ++i) most = std::max(most, std::hypot(a[i].x - b[i].x, a[i].y - b[i].y));
    return most;
}

class Run : public MachineTest {};

TEST_F(Run, StopPutsEverythingBackExactly) {
    machine.edit(smallMachine());
    machine.workGroup()->setScale(0.7, 0.7);
    machine.workGroup()->setPosition(123, 45);
    auto poses = [&] {
        std::vector<lib::Pose> all{lib::Pose::of(*machine.workGroup())};
        for (Base* part : machine.children()) all.push_back(lib::Pose::of(*part));
        return all;
    };
    auto before = poses();
    for (int i = 0; i < 3; ++i) {
        machine.start();
        auto atStart = places(machine);
        play(1);
        EXPECT_GT(furthest(places(machine), atStart), 50);
        machine.stop();
        EXPECT_EQ(poses(), before);
        for (Base* part : machine.list()) EXPECT_TRUE(part->hasDetector() && part->isVisible());
    }
}

// The speed changes how fast it goes, not where it goes.
TEST_F(Run, SlowAndFastMotionEndAlike) {
    machine.edit(smallMachine());
    std::vector<platform::Point> normal;
    for (double speed : {1.0, 0.25, 4.0}) {
        machine.start();
        platform::physics().numSteps = 2 * speed;
        machine.changeTimeScale();
        play(1.6 / speed);
        if (normal.empty()) normal = places(machine);
        EXPECT_LT(furthest(places(machine), normal), 1) << speed;
        machine.stop();
    }
}

// Counts marbles, shows nothing.
class Counter : public MarbleBoard {
public:
    void update(Base* marble, platform::DisplayObject* source) override { ++count; }
    int countMarbles() const override { return count; }
    platform::Group* getMarblesGroup() const override { return nullptr; }
    void hide() override { count = 0; }
    void clearSelf() override { count = 0; }
    int count = 0;
};

}  // namespace
