#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/scripts/base.h"
#include "platform/physics/world.h"
#include "platform/program/loop.h"
#include "report.h"
#include "support/bare_bench.h"

using namespace app;
using platform::loop;
using platform::Settings;

namespace {

// Beams in rows that touch each other, every tenth of them pinned.
std::vector<PartRecord> records(int parts) {
    std::vector<PartRecord> all;
    for (int i = 0; i < parts; ++i) {
        double x = i % 20 * 150, y = i / 20 * 150;
        all.push_back(i % 10 ? beam(x, y, 160, 48) : pin(x - 150, y));
    }
    return all;
}

struct Bench {
    BareBench bench{true};
    MachineManager machine{bench};
    Bench() { machine.initialize(); }
    ~Bench() { machine.clearSelf(); }
};

double loadMs(int parts) {
    constexpr int times = 10;
    std::vector<PartRecord> all = records(parts);
    double spent = 0;
    for (int i = 0; i <= times; ++i) {
        Bench bench;
        double start = processorMs();
        bench.machine.edit(all);
        if (i > 0) spent += processorMs() - start;
    }
    return spent / times;
}

// A beam is moved, looks for its connectors, and the step is recorded. The physics between two edits does not count.
double editMs(int parts) {
    constexpr int times = 1001;
    Bench bench;
    bench.machine.edit(records(parts));
    std::vector<double> spent;
    for (int i = 0; i < times; ++i) {
        platform::physics().step();
        double start = processorMs();
        parts::Base* part = bench.machine.list()[1 + i % 9];
        double way = i % 2 ? 24 : -24;
        part->translate(way, 0);
        part->updateOnMoved({way, 0});
        bench.machine.checkPin(part);
        bench.machine.active(part);
        bench.machine.commitEdit("Move object", part);
        spent.push_back(processorMs() - start);
    }
    std::nth_element(spent.begin(), spent.begin() + times / 2, spent.end());
    return spent[times / 2];
}

// A whole frame while the player zooms and a part is dragged over the others.
double frameMs(int parts) {
    constexpr int frames = 240;
    Bench bench;
    bench.machine.edit(records(parts));
    parts::Base* dragged = bench.machine.list()[1];
    double start = 0;
    for (int i = -30; i < frames; ++i) {
        if (i == 0) start = processorMs();
        double zoom = 0.6 + 0.1 * std::sin(i * 0.1);
        bench.machine.workGroup()->setScale(zoom, zoom);
        bench.machine.updateObjectsView();
        dragged->setPosition(1500 + 1000 * std::cos(i * 0.05), 1000);
        loop().tick();
        loop().draw();
    }
    return (processorMs() - start) / frames;
}

// A tick of a running machine, beside Box2D's own steps of the same bodies: columns of loose blocks that fall onto shelves. Both take
// turns, so that whatever else the computer does hits both alike.
void runMs(int parts) {
    std::vector<PartRecord> all;
    for (int i = 0; i < parts; ++i) {
        const double x = i / 10 % 40 * 200, floor = i / 400 * 1500;
        all.push_back(i % 10 ? beam(x, floor - i % 10 * 110, 64, 64) : beam(x, floor, 190, 64, "brick"));
    }
    Bench bench;
    bench.machine.edit(all);
    bench.machine.start();
    platform::Physics::State& physics = *platform::physics().internals();
    double ours = 0, raw = 0;
    constexpr int ticks = 60;
    for (int i = 0; i < ticks; ++i) {
        double start = processorMs();
        loop().tick();
        ours += processorMs() - start;
        physics.world.SetContactListener(nullptr);
        start = processorMs();
        for (int step = 0; step < 2; ++step) physics.world.Step(1 / 120.0f, 8, 3);
        raw += processorMs() - start;
        physics.world.SetContactListener(&physics.contacts);
    }
    bench.machine.stop();
    report("run_" + std::to_string(parts) + "_parts", ours / ticks, parts == 200 ? std::optional(16.0) : std::nullopt, "ms");
    report("run_" + std::to_string(parts) + "_parts_to_raw_steps", ours / raw, std::nullopt, "times");
}

Benchmark machine("machine", [] {
    double few = editMs(30), many = editMs(300);
    for (int i = 0; i < 4; ++i) {  // other programs may disturb one of them
        few = std::min(few, editMs(30));
        many = std::min(many, editMs(300));
    }
    report("edit_300_parts", many, std::nullopt, "ms");
    report("edit_300_parts_to_30", many / few, 3, "times");
    few = loadMs(30), many = loadMs(300);
    report("load_300_parts", many, std::nullopt, "ms");
    report("load_300_parts_to_30", many / few, 12, "times");

    Settings settings;
    settings.isHeadless = true;
    settings.windowWidth = 512;
    settings.windowHeight = 384;
    if (!loop().start(settings)) return;
    report("frame_300_parts_zoomed_and_dragged", frameMs(300), 8, "ms");
    for (int parts : {50, 200, 800, 3200}) runMs(parts);
    loop().end();
});

}  // namespace
