#include "app/ui/scene_build/bench/work_bench.h"
#include "app/ui/scene_build/pages/custom_page.h"
#include "app/ui/scene_build/records/creation.h"
#include "app/ui/scene_build/records/creation_store.h"
#include "app/ui/scene_build/scene_build.h"
#include "platform/files/files.h"
#include "support/bare_bench.h"
#include "support/game_test.h"

using namespace app;
using platform::Folder;
namespace files = platform::files;

namespace {

class GalleryTest : public GameTest {
protected:
    void save(const std::string& name, double x) {
        Creation creation;
        creation.parts = {beam(x, 300, 300, 32)};
        ASSERT_TRUE(creation_store::save("data/" + name, creation.toJson(), {}, [](const std::string& file) {
            return files::write(file, "picture", Folder::documents);
        }));
    }
    CustomPage& page() { return *dynamic_cast<BuildScene&>(*currentScene()).customPage; }
};

TEST_F(GalleryTest, ACopyOfTheNewestCreationLeavesThatOneAsItIs) {
    save("older", 400);
    save("newer", 700);
    const auto before = files::read("data/newer/data.json", Folder::documents);
    gotoScene(scene_info::gallery());
    ticks(60);
    ASSERT_EQ(things("creation").size(), 2u);
    tap("creation");
    tap("clone");
    ticks(120);
    auto& machine = *page().worktable->machineMgr;
    ASSERT_EQ(machine.list().size(), 1u);
    EXPECT_EQ(machine.list()[0]->x(), 700);

    machine.list()[0]->translate(0, 50);
    page().start();
    ticks(20);
    EXPECT_EQ(files::read("data/newer/data.json", Folder::documents), before);
    EXPECT_EQ(creation_store::loadList().size(), 3u);
}

TEST_F(GalleryTest, ADoubleTapThrowsOneCreationAway) {
    for (const char* name : {"one", "two", "three"}) save(name, 400);
    gotoScene(scene_info::gallery());
    ticks(60);
    tap("bin");
    tap("delete");
    tap("delete");  // the next card lies there now
    EXPECT_EQ(creation_store::loadList().size(), 2u);
    ticks(30);
    tap("delete");
    EXPECT_EQ(creation_store::loadList().size(), 1u);
}

}  // namespace
