/*
 * Measures belts and ropes, both in a running machine and while a belt is edited. Machine puts
 * parts on a bare bench; Playground adds a full scene to it and starts it. One benchmark sets the
 * platform's physics step against bare Box2D steps of an equal scene, the other drags the corners
 * of a very large belt and then runs it. All scenes share one physics world, so each has to be
 * gone, and the world's settings put back, before the next is built.
 */
#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/records/elements_list.h"
#include "app/ui/scene_build/scripts/links/conveyor_belt_chain.h"
#include "app/ui/scene_build/scripts/links/rope.h"
#include "lib/physics/init_setting.h"
#include "platform/physics/world.h"
#include "platform/program/loop.h"
#include "report.h"
#include "support/bare_bench.h"

using namespace app;
using namespace app::parts;

namespace {

constexpr int ticks = 300;

// Takes the first catalogue record with this script and places it: position and rotation come from
// the pose, while the scales multiply the record's own. A record scaled by 0.5 and a pose scaled
// by 2 give 1. An unknown script gives an empty record.
PartRecord row(const std::string& script, const lib::Pose& pose) {
    for (const char* list : {"connectors", "marbles"})
        for (PartRecord record : catalogue().list(list)) {
            if (record.script != script) continue;
            const lib::Pose own = record.transform.value_or(lib::Pose());
            record.transform = lib::Pose{pose.x, pose.y, pose.rotation, own.xScale * pose.xScale, own.yScale * pose.yScale};
            return record;
        }
    return {};
}

struct Machine {
    BareBench bench;
    MachineManager machine{bench};
    Machine() {
        machine.initialize();
        lib::initSetting();
    }
    // Runs before the members are destroyed, so the bench is still there while the parts are
    // cleared.
    ~Machine() { machine.clearSelf(); }
    Base* put(const PartRecord& record) {
        Base* part = machine.makePart(record);
        machine.checkPin(part);
        return part;
    }
    void pulley(double x, double y, double width, const char* axle) {
        // The scale is the wanted width over 256: a pulley 128 wide gets 0.5. The axle is a pin
        // record at the same place with its script exchanged, and is put on after the circle.
        put(partRecord("circle", "beams/1-circle", {x, y, 0, width / 256, width / 256}, "green"));
        PartRecord record = pin(x, y);
        record.script = axle;
        put(record);
    }
};

// A belt that keeps a heap of marbles moving, and two ropes of 40 links that bear something. Nothing sleeps.
struct Playground : Machine {
    Playground() {
        put(row("conveyor_belt_chain", {0, 0, 0, 400 / 384.0, 1}));
        pulley(-128, 0, 128, "motor_joint");
        pulley(128, 0, 128, "loose_joint");
        put(beam(0, -900, 2000, 48, "brick"));
        for (double x : {-600.0, 600.0}) {
            PartRecord rope = row("rope", {x, -100});
            // From the rope's place at y = -100, ends at -800 and 800 come to -900 and 700, the
            // heights of the brick beam above and the wooden beam below.
            rope.more["other"] = {{"a", {{"x", 0}, {"y", -800}}}, {"b", {{"x", 0}, {"y", 800}}}};
            put(rope);
            put(beam(x, 700, 200, 48, "wood"));
        }
        for (double x : {-260.0, 260.0}) put(beam(x, -300, 48, 800, "brick"));
        for (int i = 0; i < 20; ++i) put(row("ball", {-150.0 + i % 5 * 70, -140.0 - i / 5 * 70}));
        machine.start();
        // Box2D wakes every body when sleeping is forbidden, so this comes after the start, when
        // the bodies are there. The destructor allows it again for whoever uses the world next.
        platform::physics().internals()->world.SetAllowSleeping(false);
    }
    ~Playground() { platform::physics().internals()->world.SetAllowSleeping(true); }
};

// The first 30 ticks are not timed, so that the machine is already moving; the result is the mean
// of the 300 after them.
double tickMs(const std::function<void()>& tick) {
    for (int i = 0; i < 30; ++i) tick();
    const double start = processorMs();
    for (int i = 0; i < ticks; ++i) tick();
    return (processorMs() - start) / ticks;
}

void runningMachine() {
    constexpr int rounds = 5;
    double ours = 1e9, theirs = 1e9;
    for (int round = 0; round < rounds; ++round) {
        {
            Playground playground;
            ours = std::min(ours, tickMs([] { platform::physics().step(); }));
        }
        Playground playground;
        b2World& raw = platform::physics().internals()->world;
        // Without the listener Box2D's steps no longer call back into the platform. Two steps of
        // 1/120 make up 1/60 of a second. The listener must be back before the playground goes.
        raw.SetContactListener(nullptr);
        theirs = std::min(theirs, tickMs([&raw] {
            for (int step = 0; step < 2; ++step) raw.Step(1 / 120.0f, 8, 3);
            raw.ClearForces();
        }));
        raw.SetContactListener(&platform::physics().internals()->contacts);
    }
    report("belt_ropes_marbles_tick", ours, 4, "ms");  // a quarter of a frame
    report("belt_ropes_marbles_tick_to_raw_steps", ours / theirs, {}, "times");
}

void largestBelt() {
    constexpr double frame = 1000 / 60.0;
    Machine bench;
    auto* belt = static_cast<ConveyorBeltChain*>(bench.put(row("conveyor_belt_chain4", {0, 0, 0, 3584 / 384.0, 3552 / 144.0})));
    double start = processorMs();
    constexpr int steps = 100;
    for (int i = 0; i < steps; ++i) {
        ICornerShape::Points points = belt->getPoints();
        // The two corners move apart and together by turns, 8 units each, so that the belt keeps
        // its size over the 100 steps instead of growing.
        const double way = i % 2 ? 8 : -8;
        points[1].y -= way;
        points[2].y += way;
        belt->editCorners(1, 1, 0, 0, points);
    }
    report("largest_belt_corner_dragged", (processorMs() - start) / steps, frame, "ms");
    bench.machine.start();
    report("largest_belt_links", belt->running()->segments().size(), {}, "links");
    report("largest_belt_tick", tickMs([] { platform::physics().step(); }), frame, "ms");
}

Benchmark links("links", [] {
    runningMachine();
    largestBelt();
});

}  // namespace
