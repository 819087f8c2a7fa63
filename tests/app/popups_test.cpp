#include "app/ui/scene_build/bench/theme_select_page.h"
#include "app/ui/status/game_complete.h"
#include "platform/drawing/renderer.h"
#include "support/game_test.h"

using namespace app;
using platform::DisplayObject;
using platform::Group;
using platform::Rect;

namespace {

class Popups : public GameTest {
protected:
    Popups() {
        defineScene("popups", [] { return std::make_unique<MyScene>(); });
        gotoScene({"popups", {}, {}});
        ticks(2);
    }
    template <class Popup, class... Arguments>
    Popup* open(Arguments&&... arguments) {
        auto popup = scene().view()->add<Popup>(scene(), std::forward<Arguments>(arguments)...);
        popup->popup();
        ticks(20);
        return popup;
    }
    MyScene& scene() { return *currentScene(); }
};

TEST_F(Popups, TheFirstThreeMarblesThatArrivedAreShown) {
    auto arrived = platform::make<Group>();
    for (float i = 1; i <= 5; ++i) {
        arrived->add<platform::Text>(std::to_string(static_cast<int>(i)), platform::TextOptions{});
        arrived->add<Rect>(30, 30)->setFillColor({i / 10, 0, 0, 1});
    }
    int closed = 0;
    auto* popup = open<MissionComplete>(arrived, [&] { ++closed; });
    EXPECT_EQ(popup->numMarbles(), 5);
    for (int place = 1; place <= 3; ++place) {
        auto* slot = dynamic_cast<Group*>(things(std::to_string(place)).at(0));
        ASSERT_EQ(slot->numChildren(), 1);
        auto* marble = static_cast<Rect*>(slot->child(0));
        EXPECT_FLOAT_EQ(marble->fill().color.r, static_cast<float>(place) / 10);
        EXPECT_EQ(marble->width(), 160);
    }
    DisplayObject* rays = things("bg").at(0);
    double angle = rays->rotation();
    ticks(30);
    EXPECT_NEAR(rays->rotation(), angle + 30, 1e-6);
    tap("close");
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(things("mission complete").empty());
}

TEST_F(Popups, TheLastCourseLeadsToNoOther) {
    std::string chosen;
    GameComplete::Options options;
    options.onNext = [&] { chosen += "next "; };
    options.onRestart = [&] { chosen += "restart "; };
    options.onBack = [&] { chosen += "back "; };
    auto* popup = open<GameComplete>(options);
    platform::loop().draw();
    platform::renderer().savePicture(std::string(buildFolder) + "/game_complete.png");
    for (const char* button : {"next", "restart", "back"}) tap(button);
    EXPECT_EQ(chosen, "restart back ");
    EXPECT_FALSE(popup->isRemoved());
    popup->removeSelf();

    options.hasNextCourse = true;
    open<GameComplete>(options);
    tap("next");
    EXPECT_EQ(chosen, "restart back next ");
}

TEST_F(Popups, AThemeWithADarkTwinOffersTheOneOfTheHour) {
    for (bool isNight : {false, true}) {
        std::string chosen;
        open<ThemeSelectPage>(isNight, [&](const std::string& theme) { chosen = theme; });
        tap(isNight ? "theme_play_mode_dark" : "theme_05");
        EXPECT_EQ(chosen, isNight ? "theme_play_mode_dark" : "theme_05");
        EXPECT_TRUE(things("themes").empty());
    }
}

}  // namespace
