#include <gtest/gtest.h>

#include "app/setting/sound_list.h"
#include "app/ui/scene_build/bench/player_work_bench.h"
#include "app/ui/scene_build/pages/operation_preview.h"
#include "app/ui/scene_build/records/creation.h"
#include "lib/system/app_config.h"
#include "lib/system/platform.h"
#include "platform/physics/physics.h"
#include "platform/program/system_info.h"
#include "support/bare_bench.h"
#include "support/game_test.h"

using namespace app;

namespace {

// A replay over an empty gallery.
class ReplayTest : public GameTest {
protected:
    void open(std::vector<PartRecord> parts, lib::Pose view = {0, 0, 0, 0.5, 0.5}, std::string folder = "data/one") {
        Creation creation;
        creation.parts = std::move(parts);
        creation.view = view;
        platform::files::makeFolders(folder, platform::Folder::documents);
        platform::files::write(folder + "/data.json", creation.toJson().dump(), platform::Folder::documents);
        gotoScene(scene_info::gallery());
        ticks(60);
        replay = openReplay(*currentScene(), folder + "/data.json", platform::Folder::documents);
    }
    MachineManager& machine() const { return *replay->worktable().machineMgr; }
    // Ticks until it is so; gives up after a minute.
    template <class Condition>
    int ticksUntil(Condition condition) {
        int count = 0;
        while (!condition() && count < 3600) ticks(1), ++count;
        return count;
    }
    void tapAt(double x, double y) {
        finger.down(x, y);
        ticks(2);
        finger.up();
    }
    bool isSeen(const std::string& name) { return !things(name).empty(); }

    platform::Ref<OperationPreview> replay;
};

TEST_F(ReplayTest, PartsFlyInOneAfterTheOther) {
    open({beam(600, 300, 300, 32), beam(900, 600, 300, 32), pin(600, 300)});
    const platform::Point places[] = {{600, 300}, {900, 600}, {600, 300}};
    ticksUntil([&] { return machine().list().size() == 1; });
    for (std::size_t i = 0; i < 3; ++i) {
        parts::Base* part = machine().list()[i];
        EXPECT_GT(part->contentBounds().yMin, lib::screen::B - 1) << "it begins below the screen";
        const int flight = ticksUntil([&] { return machine().list().size() > i + 1 || !isSeen("skip"); });
        EXPECT_NEAR(flight, 20, 2) << "300 ms, and a look";
        EXPECT_EQ(part->position(), places[i]);
    }
    EXPECT_EQ(machine().list()[0]->pins().size(), 1u);

    EXPECT_NEAR(ticksUntil([&] { return isSeen("count 3"); }), 60, 3) << "300 + 200 + 500 ms";
    const platform::Point place = machine().list()[1]->body->localToContent({});
    EXPECT_NEAR(ticksUntil([&] { return isSeen("count 2"); }), 60, 1);
    EXPECT_NEAR(ticksUntil([&] { return isSeen("count 1"); }), 60, 1);
    EXPECT_EQ(machine().list()[1]->body->localToContent({}), place) << "nothing falls before the count is over";
    EXPECT_FALSE(platform::audio::isActive(1));
    EXPECT_NEAR(ticksUntil([&] { return isSeen("speed"); }), 72, 2);
    EXPECT_TRUE(platform::audio::isActive(1)) << "the music comes with the machine";
    const double height = machine().list()[1]->body->localToContent({}).y;
    ticks(30);
    EXPECT_GT(machine().list()[1]->body->localToContent({}).y, height + 10);
}

// A pin goes right above what it holds, beneath a part that came later.
TEST_F(ReplayTest, PartsKeepTheOrderInWhichTheyWereSaved) {
    open({beam(600, 300, 300, 32), beam(900, 320, 300, 32), pin(740, 300)});
    ticksUntil([&] { return isSeen("count 3"); });
    ASSERT_EQ(machine().list().size(), 3u);
    EXPECT_EQ(machine().list()[0]->pins().size(), 1u);
    EXPECT_EQ(machine().getOrderList(), machine().list());
}

TEST_F(ReplayTest, OnAPhonePartsComeFromTheLeft) {
    const platform::SystemInfo before = platform::systemInfo();
    platform::systemInfo().platformName = "android";
    ASSERT_TRUE(lib::pf::isPhone());
    open({beam(600, 300, 300, 32)});
    ticksUntil([&] { return machine().list().size() == 1; });
    EXPECT_LT(machine().list()[0]->contentBounds().xMax, lib::screen::L + 1);
    platform::systemInfo() = before;
}

TEST_F(ReplayTest, TheViewGoesToWhereAPartBelongs) {
    open({beam(-500, 600, 300, 32), beam(600, 600, 300, 32)});
    ticksUntil([&] { return machine().list().size() == 1; });
    parts::Base* first = machine().list()[0];
    EXPECT_FALSE(first->isVisible());
    ticksUntil([&] { return machine().list().size() == 2; });
    EXPECT_NEAR(first->contentBounds().xMin, lib::screen::L, 1e-6);
    EXPECT_EQ(replay->worktable().world->view().y, 0);
}

TEST_F(ReplayTest, SkippingPutsEverythingInItsPlace) {
    PartRecord unknown = beam(0, 0, 64, 64);
    unknown.script = "no_such_part";
    open({beam(600, 300, 300, 32), unknown, partRecord("boundary", "beams/boundary", {}), beam(900, 600, 300, 32),
          beam(5000, 600, 300, 32)},
         {0, 0, 0, 1.2, 1.2});
    EXPECT_EQ(replay->worktable().world->view().xScale, 0.75);
    ticksUntil([&] { return machine().list().size() == 1; });
    ticks(5);
    tapAt(lib::screen::R - 280, lib::screen::T + 80);
    ticks(2);
    ASSERT_EQ(machine().list().size(), 3u);
    EXPECT_EQ(machine().list()[0]->position(), (platform::Point{600, 300}));
    EXPECT_EQ(machine().list()[2]->position(), (platform::Point{5000, 600}));
    EXPECT_FALSE(isSeen("skip"));
    EXPECT_NEAR(ticksUntil([&] { return isSeen("count 3"); }), 72, 3);
}

// Whatever is going on when it closes ends with it, and the gallery has its music back.
TEST_F(ReplayTest, ClosingLeavesNothingBehind) {
    for (const char* stage : {"skip", "count 2", "speed"}) {
        open({beam(600, 300, 300, 32)});
        ticksUntil([&] { return isSeen(stage); });
        ticks(20);
        int closings = 0;
        replay->listen<OperationPreview::Closed>(this, [&] { ++closings; });
        for (int i = 0; i < 2; ++i) tapAt(lib::screen::R - 80, lib::screen::T + 80);
        ticks(20);
        EXPECT_EQ(closings, 1);
        EXPECT_TRUE(replay->isRemoved());
        ticks(300);
        EXPECT_FALSE(isSeen("count 1") || isSeen("mission complete"));
        EXPECT_TRUE(platform::audio::isPlaying(1));
        EXPECT_FALSE(soundLoader().findSound("build_hit_block"));
    }
}

// Makers see the whole machine at once. A course of theirs stands still until its picture is taken.
TEST_F(ReplayTest, MakersTakeAPicture) {
    lib::appConfig().testMode = true;
    open({beam(600, 300, 300, 32), beam(900, 600, 300, 32)}, {0, 0, 0, 0.5, 0.5}, "course_data/one");
    ticks(40);
    EXPECT_EQ(machine().list().size(), 2u);
    EXPECT_FALSE(machine().isStarted());
    EXPECT_FALSE(isSeen("skip"));

    platform::TapEvent event{1000, 1000};
    platform::touches().dispatchTap(event);
    const platform::Point place = machine().list()[1]->body->localToContent({});
    ticks(30);
    EXPECT_TRUE(machine().isStarted());
    EXPECT_TRUE(platform::physics().isPaused());
    tap("shot");
    EXPECT_TRUE(platform::files::exists("course_data/one/thumb.png", platform::Folder::documents));
    EXPECT_FALSE(platform::physics().isPaused());
    EXPECT_NE(machine().list()[1]->body->localToContent({}), place);
    lib::appConfig().testMode = false;
}

TEST_F(ReplayTest, ADamagedCreationIsAnEmptyShow) {
    gotoScene(scene_info::gallery());
    ticks(60);
    replay = openReplay(*currentScene(), "data/none/data.json", platform::Folder::documents);
    ticksUntil([&] { return isSeen("speed"); });
    EXPECT_TRUE(machine().isStarted());
    EXPECT_EQ(replay->worktable().world->view().xScale, 0.75);
}

}  // namespace
