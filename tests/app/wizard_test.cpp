#include "app/ui/scene_build/marble_wizard.h"

#include <set>

#include "app/ui/scene_build/creation.h"
#include "app/ui/scene_build/custom_page.h"
#include "app/ui/scene_build/machine_manager.h"
#include "app/ui/scene_build/scene_build.h"
#include "app/ui/scene_build/scripts/component_from_level.h"
#include "app/ui/scene_build/work_bench.h"
#include "lib/collections/data_manager.h"
#include "support/game_test.h"

using namespace app;

namespace {

class Wizard : public GameTest {
protected:
    // A bench whose only part is a launcher with these marbles.
    void open(const std::vector<PartRecord>& marbles, const LauncherInfo& shell) {
        Creation creation;
        creation.parts = {constructFakeLancherData(marbles, shell)};
        creation.parts[0].transform = lib::Pose{1024, 600};
        lib::Data::save("creation", creation.toJson());
        SceneData sceneData;
        sceneData.isEdit = true;
        sceneData.dataPath = "creation";
        gotoScene(scene_info::build(1, sceneData));
        ticks(100);
    }
    WorkBench& bench() { return *dynamic_cast<BuildScene&>(*currentScene()).customPage->worktable; }
    parts::ComponentFromLevel& launcher() {
        return dynamic_cast<parts::ComponentFromLevel&>(*bench().machineMgr->list().at(0));
    }
    std::vector<std::string> marbles() {
        std::vector<std::string> names;
        for (const parts::Base* part : launcher().list())
            if (part->isMarble) names.push_back(part->params().sheetInfo()->fName);
        return names;
    }
};

// Launchers come from anywhere, too.
TEST_F(Wizard, AnOldLauncherIsTakenOverWithoutWhatItHoldsTwice) {
    const auto& kind = catalogue().marblesList.at(1);
    std::vector<PartRecord> held(kind.items.begin(), kind.items.begin() + 20);
    std::vector<std::string> expected;
    for (const PartRecord& row : held) expected.push_back(row.params.sheetInfo()->fName);
    for (int i = 0; i < 60; ++i) held.insert(held.begin() + 3, held[0]);
    open(held, {"assets/launchers/shell.json", {10, 20}});
    ASSERT_EQ(marbles().size(), 80u);

    bench().onMarbleLauncherEdit(&launcher());
    ticks(2);
    EXPECT_TRUE(things("next").empty());
    tap("marble type", 2);
    EXPECT_EQ(things("tick").size(), 8u);
    tap("next");
    tap("next");
    EXPECT_TRUE(things("marble wizard").empty());
    EXPECT_EQ(marbles(), expected);
    EXPECT_EQ(launcher().list().back()->initializeInfo.name, "assets/launchers/shell.json");
}

}  // namespace
