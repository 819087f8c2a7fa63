#include <set>

#include "app/ui/scene_build/elements_list.h"
#include "app/ui/scene_build/scripts/base.h"
#include "lib/graphics/shader.h"
#include "lib/physics/init_setting.h"
#include "platform/files.h"
#include "report.h"
#include "support/folders.h"

using namespace platform;
using app::parts::Base;

namespace {

// A child drops one part after the other on the same spot, or so far beside it, and presses play.
class Pile : public app::IMachine {
public:
    Pile(const app::PartRecord& row, int count, double beside) : machineGroup(stage()->add<Group>()) {
        app::PartRecord record = row;
        if (!record.transform) record.transform = lib::Pose();
        for (int i = 0; i < count; ++i) {
            record.transform->x = i % 5 * beside;
            record.transform->y = i / 5 * beside;
            auto part = app::parts::createPart(record, {.machine = this});
            if (!part) return;
            machineGroup->insert(part);
            part->fromData(record);
            part->createDetector();
            all.push_back(part);
        }
    }
    ~Pile() override { machineGroup->removeSelf(); }
    const std::vector<Base*>& list() const override { return all; }
    Group* group() const override { return machineGroup.get(); }

    double worstTick(int ticks) const {
        double worst = 0;
        for (int i = 0; i < ticks; ++i) {
            const double start = processorMs();
            physics().step();
            worst = std::max(worst, processorMs() - start);
        }
        return worst;
    }

private:
    Ref<Group> machineGroup;
    std::vector<Base*> all;
};

// The worst tick of a second, of whatever part takes longest.
void measure(const std::string& name, double beside, double limit) {
    std::set<std::string> known;
    double editing = 0, running = 0;
    for (const char* key : {"staticBeams", "beams", "connectors"}) {
        for (const app::PartRecord& row : app::catalogue().list(key)) {
            if (!known.insert(row.script).second) continue;
            physics().removeEverything();
            physics().start();
            Pile pile(row, 20, beside);
            editing = std::max(editing, pile.worstTick(3));
            for (Base* part : pile.list()) part->start(pile);
            running = std::max(running, pile.worstTick(60));
            for (Base* part : pile.list()) part->stop();
        }
    }
    physics().removeEverything();
    report(name + "_edited", editing, {}, "ms");
    report(name + "_run", running, limit, "ms");
}

void piles() {
    files::setFolder(Folder::resource, resourceFolder);
    lib::defineEffects();
    lib::initSetting();
    measure("pile_of_20", 0, 50);
    measure("heap_of_20", 64, 50);
}

Benchmark pile("piles", piles);

}  // namespace
