/*
 * Measures how long 300 parts take to be made, started and stopped, and sets beside it the bare
 * making of as many Box2D bodies. The same machine is started and stopped 20 times, with physics
 * steps in between that are not timed. Effects, catalogue and part files are loaded beforehand, so
 * that reading them does not count.
 */
#include <box2d/box2d.h>

#include "app/ui/scene_build/records/elements_list.h"
#include "lib/graphics/shader.h"
#include "platform/files/files.h"
#include "report.h"
#include "support/folders.h"
#include "support/stand_in_machine.h"

using namespace platform;
using app::parts::Base;

namespace {

constexpr int partCount = 300;

// A big machine: beams, pipes and marbles side by side, each lying a little over the next.
std::unique_ptr<StandInMachine> bigMachine() {
    auto machine = std::make_unique<StandInMachine>();
    const auto& beams = app::catalogue().list("beams");
    const auto& statics = app::catalogue().list("staticBeams");
    const auto& marbles = app::catalogue().list("marbles");
    for (int i = 0; i < partCount; ++i) {
        // The marbles are chosen first: part 9 is a marble although 9 is divisible by 3, part 12
        // is static and part 13 a beam. The index then goes round within the chosen list.
        const auto& rows = i % 10 == 9 ? marbles : i % 3 == 0 ? statics : beams;
        machine->addAt({i % 20 * 240.0, i / 20 * 140.0}, rows[i % rows.size()]);
    }
    return machine;
}

double timeOf(const std::function<void()>& work) {
    const double start = processorMs();
    work();
    return processorMs() - start;
}

// What Box2D alone takes to make that many boxes.
double rawBodies() {
    b2World world({0, 9.8f});
    return timeOf([&world] {
        for (int i = 0; i < partCount; ++i) {
            b2BodyDef definition;
            definition.type = b2_dynamicBody;
            // Boxes 2.6 wide stand 2.5 apart, so that neighbours overlap a little, as in the big
            // machine. The world is built and destroyed outside the timed work.
            definition.position.Set(i % 20 * 2.5f, i / 20 * 1.4f);
            b2PolygonShape box;
            box.SetAsBox(1.3f, 0.25f);
            world.CreateBody(&definition)->CreateFixture(&box, 1);
        }
    });
}

// The worst of several runs: a child sees the one that stutters.
void startAndStop() {
    files::setFolder(Folder::resource, resourceFolder);
    lib::defineEffects();
    app::catalogue();
    physics().removeEverything();
    physics().start();
    std::unique_ptr<StandInMachine> machine;
    bigMachine();  // reads the files
    report("parts_make_300", timeOf([&] { machine = bigMachine(); }), {}, "ms");
    double start = 0, stop = 0, raw = 0;
    for (int run = 0; run < 20; ++run) {
        physics().step();
        // Two passes, so that every part has been started before the first one is created.
        start = std::max(start, timeOf([&] {
            for (Base* part : machine->list()) part->start(*machine);
            for (Base* part : machine->list()) part->create(*machine);
        }));
        for (int tick = 0; tick < 30; ++tick) physics().step();
        stop = std::max(stop, timeOf([&] {
            for (Base* part : machine->list()) part->stop();
        }));
        raw = std::max(raw, rawBodies());
    }
    report("parts_start_300", start, {}, "ms");
    report("parts_stop_300", stop, {}, "ms");
    // Adds the worst start to the worst stop, even if they come from different runs. The limit is
    // about one frame at 60 a second.
    report("parts_start_and_stop_300", start + stop, 16, "ms");
    report("parts_start_300_raw_bodies", raw, {}, "ms");
    // The parts go first, while their physics is still there to be taken down.
    machine.reset();
    physics().removeEverything();
}

Benchmark parts("parts", startAndStop);

}  // namespace
