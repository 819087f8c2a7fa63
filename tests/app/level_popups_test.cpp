#include "app/lib/game_back_scene.h"
#include "app/ui/status/game_pause.h"
#include "app/ui/status/spare/test_level_select.h"
#include "support/game_test.h"

using namespace app;

namespace {

// The pause popup leads to the levels, which open at the page where one was chosen last.
TEST_F(GameTest, APausedGameGoesOnWithAnotherLevel) {
    defineScene("empty", [] { return std::make_unique<MyScene>(); });
    gotoScene({"empty"});
    ticks(2);
    levelConfig().levelSetting.clear();
    for (int i = 1; i <= 9; ++i) levelConfig().levelSetting.push_back({{"levelId", i}});
    setVariable("levelSelectPageNo", 2);
    setGameBackScene("app.ui.scene_gallery");

    platform::Json level;
    bool isResumed = false;
    game_pause::Callbacks callbacks;
    callbacks.onResume = [&] { isResumed = true; };
    callbacks.onLevel = [&](const platform::Json& chosen) { level = chosen; };
    auto popup = game_pause::create(*currentScene(), currentScene()->view(), callbacks);
    EXPECT_EQ(things("back").size(), 1u);
    EXPECT_TRUE(things("home").empty());
    tap("select");
    ticks(60);
    ASSERT_EQ(things("levels").size(), 1u);
    tap("level", things("level").size());  // the ninth
    ticks(30);
    EXPECT_EQ(level["levelId"], 9);
    EXPECT_TRUE(popup->isRemoved());

    game_pause::create(*currentScene(), currentScene()->view(), callbacks);
    tap("play");
    EXPECT_TRUE(isResumed);
    levelConfig() = {};
}

TEST_F(GameTest, MakersChooseALevelByItsNumber) {
    int chosen = 0;
    test_level_select::createTestLevelList([&](int number) { chosen = number; });
    tap("17");
    EXPECT_EQ(chosen, 17);
    EXPECT_TRUE(things("test levels").empty());
}

}  // namespace
