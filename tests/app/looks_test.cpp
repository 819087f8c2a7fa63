#include "app/ui/scene_build/bench/bench_background.h"
#include "app/ui/scene_build/records/bench_theme.h"
#include "app/ui/scene_game/backgrounds/base.h"
#include "lib/collections/data_manager.h"
#include "lib/game/camera.h"
#include "platform/drawing/texture.h"
#include "support/game_test.h"

using namespace app;
using platform::DisplayObject;

namespace {

class Looks : public GameTest {
protected:
    platform::Ref<BenchBackground> background = platform::stage()->add<BenchBackground>();
    void show(const std::string& theme) { background->show(*findBenchTheme(theme)); }
    DisplayObject* moving() const { return background->child(background->numChildren() - 1); }

    // The whole screen in 16 by 12 pixels.
    std::vector<std::uint8_t> picture() {
        namespace screen = lib::screen;
        platform::Ref<platform::Texture> seen = platform::capture(
            background, {.area = {screen::L, screen::T, screen::R, screen::B}, .pixelWidth = 16, .pixelHeight = 12});
        return platform::readPixels(seen);
    }
};

std::vector<std::string> themeNames() {
    std::vector<std::string> names;
    const platform::Json themes =
        lib::Data::load("assets/parts/themes.json", platform::Json::object(), platform::Folder::resource);
    for (const auto& [name, theme] : themes.items()) names.push_back(name);
    return names;
}

TEST_F(Looks, EveryThemeOfARunIsAPlaceOfItsOwn) {
    std::map<std::vector<std::uint8_t>, std::string> seen;
    for (const std::string& name : themeNames()) {
        if (name.starts_with("theme_default") || name == "theme_test") continue;  // they look like another one
        show(name);
        auto [before, isNew] = seen.emplace(picture(), name);
        EXPECT_TRUE(isNew) << name << " looks like " << before->second;
    }
    EXPECT_EQ(seen.size(), 13u);
}

TEST_F(Looks, EveryScreenIsCovered) {
    namespace screen = lib::screen;
    const platform::Bounds usual = screen::SCREEN_BOUNDS;
    for (const platform::Bounds& window :
         {platform::Bounds{-800, 0, 2848, 1536, false}, {0, -160, 2048, 1696, false}}) {
        screen::L = window.xMin, screen::T = window.yMin, screen::R = window.xMax, screen::B = window.yMax;
        screen::RW = window.width(), screen::RH = window.height();
        background->removeSelf();
        background = platform::stage()->add<BenchBackground>();
        for (const std::string& name : themeNames()) {
            show(name);
            const std::vector<std::uint8_t> pixels = picture();
            for (std::size_t i = 3; i < pixels.size(); i += 4) ASSERT_EQ(pixels[i], 255) << name << ", pixel " << i / 4;
        }
    }
    screen::L = usual.xMin, screen::T = usual.yMin, screen::R = usual.xMax, screen::B = usual.yMax;
    screen::RW = usual.width(), screen::RH = usual.height();
}

TEST_F(Looks, WhatMovesGoesOnWhenTheSameIsAskedFor) {
    for (const std::string name : {"theme_01", "theme_03"}) {
        show(name);
        const platform::Ref<DisplayObject> before = moving();
        show(name);
        EXPECT_EQ(moving(), before) << name;
        show("theme_05");
        EXPECT_TRUE(before->isRemoved());
        EXPECT_EQ(background->numChildren(), 1);
        EXPECT_TRUE(background->child(0)->isVisible());
    }
}

TEST(CustomInfo, IsReadFieldByField) {
    using backgrounds::CustomInfo;
    const CustomInfo info =
        backgrounds::decodeCustomInfo(" bg, speed1 = 2 ;;\n skel,a=b=c,loose,name = bird;bg,direction=1;has_animation");
    const CustomInfo expected{
        {"bg", {{"direction", "1"}}}, {"skel", {{"a=b", "c"}, {"name", "bird"}}}, {"has_animation", {}}};
    EXPECT_EQ(info, expected);
}

// A landscape as levels describe it, with two layers of two sheets each.
class Meadow : public backgrounds::Base {
public:
    bool isReady = false;

protected:
    std::shared_ptr<const platform::Json> getData(const std::string&) const override {
        return std::make_shared<platform::Json>(platform::Json::parse(R"({"layout": [{"type": "group", "name": "root",
            "children": [
              {"type": "group", "name": "sky", "children": []},
              {"type": "group", "name": "far", "custom_info": {"onLoad": "bg,speed1=x,speed2=0.5"}, "children": []},
              {"type": "group", "name": "near", "custom_info": {"onLoad": "bg,speed1=2;has_animation"}, "children": []}
            ]}]})"));
    }
    void init(std::vector<Layer>&) override { isReady = true; }
};

TEST_F(Looks, ALandscapeFollowsACamera) {
    auto meadow = backgrounds::Base::create<Meadow>(background);
    EXPECT_TRUE(meadow->isReady);
    ASSERT_EQ(meadow->groupList.size(), 2u);
    const auto& [far, near] = std::tie(meadow->groupList[0], meadow->groupList[1]);
    EXPECT_EQ(far.speed1, 0) << "no number";
    EXPECT_EQ(near.speed1, 2);
    EXPECT_EQ(backgrounds::Base::getGroupThatHasAnimation(meadow->groupList), &near);
    lib::Camera camera(background);
    meadow->addToCamera(camera);
    const platform::Point before = far.group->position();
    camera.viewTracking(100, 100, 2);
    EXPECT_EQ(far.group->position() - before, (platform::Point{50, 0}));
    EXPECT_EQ(far.group->xScale(), 1);
}

TEST_F(Looks, ABlurredDesertMovesWhenItIsDrawnAgain) {
    auto desert = backgrounds::Base::create<backgrounds::Bkg>(background, "", true);
    const std::vector<std::uint8_t> before = picture();
    ticks(300);
    EXPECT_EQ(picture(), before);
    desert->update();
    EXPECT_NE(picture(), before);
    desert = nullptr;
    EXPECT_EQ(background->numChildren(), 1);
}

}  // namespace
