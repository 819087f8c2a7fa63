#include <array>
#include <random>
#include <set>

#include "app/ui/scene_build/records/elements_list.h"
#include "lib/graphics/shader.h"
#include "lib/physics/init_setting.h"
#include "platform/files/files.h"
#include "report.h"
#include "support/folders.h"
#include "support/stand_in_machine.h"

using namespace platform;
using app::parts::Base;

namespace {

double worstTick(int ticks) {
    double worst = 0;
    for (int i = 0; i < ticks; ++i) {
        const double start = processorMs();
        physics().step();
        worst = std::max(worst, processorMs() - start);
    }
    return worst;
}

// A child drops one part after the other on the same spot, or so far beside it, and presses play.
// The worst tick of a second, of whatever part takes longest.
void measure(const std::string& name, double beside, double limit) {
    std::set<std::string> known;
    double editing = 0, running = 0;
    for (const char* key : {"staticBeams", "beams", "connectors"}) {
        for (const app::PartRecord& row : app::catalogue().list(key)) {
            if (!known.insert(row.script).second) continue;
            physics().removeEverything();
            physics().start();
            StandInMachine pile;
            for (int i = 0; i < 20; ++i) pile.addAt({i % 5 * beside, i / 5 * beside}, row);
            editing = std::max(editing, worstTick(3));
            for (Base* part : pile.list()) part->start(pile);
            running = std::max(running, worstTick(60));
            pile.stop();
        }
    }
    physics().removeEverything();
    report(name + "_edited", editing, {}, "ms");
    report(name + "_run", running, limit, "ms");
}

// Twenty loose parts of one kind fall into a tray: the mean tick of the first second, of whatever kind takes longest.
void measureTrays() {
    double longest = 0;
    std::set<std::string> known;
    for (const app::PartRecord& row : app::catalogue().list("beams")) {
        if (!known.insert(row.script).second) continue;
        physics().removeEverything();
        physics().start();
        StandInMachine tray;
        tray.add("rect", "beams/1-rect", "brick", {0, 400, 0, 6, 0.25});
        for (double x : {-700.0, 700.0}) tray.add("rect", "beams/1-rect", "brick", {x, -600, 0, 0.25, 8});
        for (int i = 0; i < 20; ++i) tray.addAt({(i % 4 - 1.5) * 270, 200.0 - i / 4 * 270}, row);
        tray.start();
        constexpr int ticks = 60;
        const double start = processorMs();
        for (int i = 0; i < ticks; ++i) physics().step();
        longest = std::max(longest, (processorMs() - start) / ticks);
        tray.stop();
    }
    physics().removeEverything();
    report("tray_of_20", longest, 16, "ms");
}

// One of everything, tab by tab, each layer on top of those before.
void measureChest() {
    physics().removeEverything();
    physics().start();
    StandInMachine chest;
    for (const char* key : {"staticBeams", "beams", "connectors"}) {
        int i = 0;
        for (const app::PartRecord& row : app::catalogue().list(key)) {
            chest.addAt({i % 9 * 100.0, i / 9 * 100.0}, row);
            ++i;
        }
    }
    chest.start();
    report("chest_tipped_out_run", worstTick(60), 200, "ms");
    chest.stop();
    physics().removeEverything();
}

// Heaps of anything, wedged between what stands: the worst tick of the first half second in any of them.
void measureRandomHeaps() {
    std::mt19937 random;
    double worst = 0;
    for (int i = 0; i < 60; ++i) {
        physics().removeEverything();
        physics().start();
        StandInMachine heap;
        for (int part = 0; part < 25; ++part) {
            const auto& rows = app::catalogue().list(std::array{"staticBeams", "connectors", "forces"}[random() % 3]);
            heap.addAt({random() % 200 * 1.0, random() % 200 * 1.0}, rows[random() % rows.size()]);
        }
        heap.start();
        worst = std::max(worst, worstTick(30));
        heap.stop();
    }
    physics().removeEverything();
    report("random_heaps_run", worst, 200, "ms");
}

void piles() {
    files::setFolder(Folder::resource, resourceFolder);
    lib::defineEffects();
    lib::initSetting();
    measure("pile_of_20", 0, 50);
    measure("heap_of_20", 64, 50);
    measureTrays();
    measureChest();
    measureRandomHeaps();
}

Benchmark pile("piles", piles);

}  // namespace
