#include <gtest/gtest.h>

#include "app/assets/course_info.h"
#include "app/ui/scene_build/base_bench.h"
#include "app/ui/scene_build/creation.h"
#include "app/ui/scene_build/elements_list.h"
#include "app/ui/scene_build/machine_manager.h"
#include "app/ui/scene_build/run_controls.h"
#include "lib/physics/init_setting.h"
#include "lib/screen.h"
#include "platform/loop.h"
#include "support/bare_bench.h"

using namespace app;

namespace {

class CourseBench : public BaseBench {
public:
    CourseBench() {
        world = std::make_unique<WorldView>(platform::stage());
        createWorld(std::make_unique<MachineManager>(*this));
    }
    ~CourseBench() override {
        machineMgr->clearSelf();
        world->workGroup->removeSelf();
    }
};

TEST(Courses, AreBuiltWhole) {
    platform::files::setFolder(platform::Folder::resource, resourceFolder);
    lib::screen::measure();
    lib::defineEffects();
    lib::initSetting();
    for (int group : {course_info::courses, course_info::homeMachines, course_info::skins, course_info::launchers})
        for (const course_info::Course& course : course_info::group(group)) {
            if (course.name == "free") continue;  // begins a new creation
            auto creation = Creation::load(course.dataPath(), platform::Folder::resource);
            ASSERT_TRUE(creation) << course.name;
            CourseBench bench;
            bench.machineMgr->edit(creation->parts);
            EXPECT_EQ(bench.machineMgr->list().size(), creation->parts.size()) << course.name;
        }
    platform::physics().removeEverything();
}

// Whoever puts every piece of a course back has solved it, at any speed.
TEST(Courses, ReachTheirGoal) {
    platform::files::setFolder(platform::Folder::resource, resourceFolder);
    lib::screen::measure();
    lib::defineEffects();
    ASSERT_GT(course_info::group(course_info::courses).size(), 1u);
    for (const course_info::Course& course : course_info::group(course_info::courses)) {
        if (course.name == "free") continue;  // begins a new creation
        auto creation = Creation::load(course.dataPath(), platform::Folder::resource);
        ASSERT_TRUE(creation) << course.name;
        for (std::size_t i = 0; i < creation->parts.size(); ++i) {
            PartRecord& record = creation->parts[i];
            catalogue().replaceParams(record);
            record.index = i + (record.isFixed ? 1000.0 : 0);  // pieces come after what is there already
        }
        for (double speed : {0.2, 0.5, 1.0}) {
            lib::initSetting();
            platform::physics().timeScale = runSpeed(speed).timeScale;
            platform::physics().numSteps = runSpeed(speed).numSteps;
            CourseBench bench;
            bench.machineMgr->edit(creation->parts);
            bool isComplete = false;
            bench.machineMgr->listen<MissionCompleteEvent>(&isComplete, [&] { isComplete = true; });
            bench.machineMgr->start();
            constexpr int longest = 60 * 60;  // ticks
            for (int tick = 0; tick < longest && !isComplete; ++tick) platform::loop().tick();
            EXPECT_TRUE(isComplete) << course.name << " at speed " << speed;
        }
    }
    platform::physics().removeEverything();
}

}  // namespace
