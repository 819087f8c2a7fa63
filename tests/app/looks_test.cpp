#include "app/ui/scene_build/bench/bench_background.h"
#include "app/ui/scene_build/records/bench_theme.h"
#include "app/ui/scene_game/backgrounds/base.h"
#include "lib/collections/data_manager.h"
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

}  // namespace
