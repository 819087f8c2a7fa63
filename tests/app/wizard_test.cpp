#include "app/ui/scene_build/pages/marble_select_page.h"

#include <set>

#include "app/assets/course_info.h"
#include "app/ui/scene_build/bench/work_bench.h"
#include "app/ui/scene_build/machine/machine_manager.h"
#include "app/ui/scene_build/pages/custom_page.h"
#include "app/ui/scene_build/records/creation.h"
#include "app/ui/scene_build/scene_build.h"
#include "app/ui/scene_build/scripts/marbles/component_from_level.h"
#include "lib/collections/data_manager.h"
#include "support/bare_bench.h"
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
        gotoScene(scene_info::build(SavedCreation{"creation"}));
        ticks(100);
    }
    // Out of a strip, upwards.
    void pull(const std::string& name, std::size_t number, platform::Point to) {
        const platform::Point from = things(name).at(number - 1)->contentBounds().centre();
        finger.down(from.x, from.y);
        for (double way = 0.1; way <= 1; way += 0.1) {
            ticks(1);
            finger.to(from.x + (to.x - from.x) * way, from.y + (to.y - from.y) * way);
        }
        ticks(1);
        finger.up();
        ticks(20);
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

TEST_F(Wizard, AShellIsChosenOnlyWhereTheLauncherStands) {
    const auto& kind = catalogue().marblesList.at(0);
    open({kind.items.begin(), kind.items.begin() + 8}, {"assets/launchers/shell.json", {}});
    auto choose = [this](std::size_t shell, platform::Point place) {
        bench().onMarbleLauncherEdit(&launcher());
        ticks(2);
        tap("marble type");
        tap("next");
        pull("launcher", shell, place);
        tap("next");
        const parts::Base* last = launcher().list().back();
        return last->isMarble ? "" : last->initializeInfo.name;
    };
    const double overTheNumbers = lib::screen::B - 460;
    EXPECT_EQ(choose(3, {lib::screen::CX, overTheNumbers}), "assets/launchers/shell.json");
    EXPECT_EQ(choose(3, {lib::screen::CX, 300}), "assets/launchers/shell-100.json");
    EXPECT_EQ(choose(1, {lib::screen::CX, 300}), "") << "the marbles alone";
}

TEST_F(Wizard, PinsStayWhenALauncherIsFilledAnew) {
    const auto& kind = catalogue().marblesList.at(0);
    const std::vector<PartRecord> marbles(kind.items.begin(), kind.items.begin() + 8);
    const LauncherInfo shell{course_info::group(course_info::launchers).at(0).dataPath(), {}};
    open(marbles, shell);
    MachineManager& machine = *bench().machineMgr;
    const platform::Bounds area = launcher().getComponentBounds();
    const platform::Point place = machine.group()->contentToLocal({area.xMin + 20, area.centre().y});
    parts::Base* pin = machine.makePart(partRecord("loose_joint", "connectors/pin", {place.x, place.y}));
    machine.checkPin(pin);
    ASSERT_TRUE(launcher().includePin(pin));

    bench().onMarbleEditedComplete(marbles, &launcher(), shell);
    ASSERT_EQ(machine.list().size(), 2u);
    EXPECT_TRUE(machine.list().back()->includePin(pin));
}

}  // namespace
