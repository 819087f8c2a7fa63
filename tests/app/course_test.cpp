#include <gtest/gtest.h>

#include "app/assets/course_info.h"
#include "app/ui/scene_build/base_bench.h"
#include "app/ui/scene_build/creation.h"
#include "app/ui/scene_build/elements_list.h"
#include "app/ui/scene_build/machine_manager.h"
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
        for (PartRecord& record : creation->parts) catalogue().replaceParams(record);
        for (int steps : {2, 5}) {
            lib::initSetting();
            platform::physics().numSteps = steps;
            CourseBench bench;
            bench.machineMgr->edit(creation->parts);
            EXPECT_EQ(bench.machineMgr->list().size(), creation->parts.size()) << course.name;
            bool isComplete = false;
            bench.machineMgr->listen<MissionCompleteEvent>(&isComplete, [&] { isComplete = true; });
            bench.machineMgr->start();
            constexpr int longest = 30 * 60;  // ticks
            for (int tick = 0; tick < longest && !isComplete; ++tick) platform::loop().tick();
            EXPECT_TRUE(isComplete) << course.name << " with " << steps << " steps a tick";
        }
    }
    platform::physics().removeEverything();
}

}  // namespace
