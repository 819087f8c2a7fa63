#include "scripts/scene_game/controller.h"
#include "scripts/scene_game/scene_game.h"
#include "support/script_test.h"

using namespace scripts;
using platform::make;
using platform::Ref;

namespace {

class FakeCarGame : public CarGame {
public:
    FakeCarGame(Calls& calls, SceneGame& scene)
        : calls(calls), scene(scene), sounds(calls), vehicle(make<FakeCar>(calls, "car")) {}
    void create() override { calls("create"); }
    void start() override { calls("start"); }
    void startTracking() override { calls("startTracking"); }
    void pause() override { calls("pause"); }
    void resume() override { calls("resume"); }
    void exit() override { calls("exit"); }
    void finish() override { scene.finish(); }
    void touch(platform::TouchEvent& event) override {
        calls(event.phase == platform::TouchPhase::began ? "down" : "up");
    }
    double getTimeConsuming() override { return 70; }
    bool isCarControllable() override { return true; }
    Vehicle& car() override { return *vehicle; }
    GameSounds& sndMgr() override { return sounds; }

    Calls& calls;
    SceneGame& scene;
    FakeSounds sounds;
    Ref<FakeCar> vehicle;
};

class FakePopup : public FinishPopup {
public:
    explicit FakePopup(Calls& calls) : calls(calls) {}
    void moveIn(double x, double y, double ms) override { calls("moveIn", ms); }
    Calls& calls;
};

class CarScreen : public ScriptTest {
protected:
    CarScreen() {
        CarGameParts parts;
        parts.newGame = [this](SceneGame& scene, platform::Group*, const CarGameInfo& info) {
            calls("level", info.levelInfo.is_null() ? "none" : info.levelInfo.dump());
            game = make<FakeCarGame>(calls, scene);
            return game;
        };
        parts.newFinishPopup = [this](SceneGame&, const platform::Json&, int stars, CarGameChoices given) {
            choices = given;
            calls("stars", stars);
            return make<FakePopup>(calls);
        };
        const CarGameInfo info{.dataPath = "data/x/"};
        static int number = 0;  // a screen lives on, with what it knows of its test
        const std::string name = "car " + std::to_string(++number);
        app::defineScene(name, [=] { return std::make_unique<SceneGame>(parts, info); });
        app::gotoScene({name, {}, {}});
        ticks(60);
    }
    ~CarScreen() override { leave(); }  // the screen writes into this test until it is left
    static void leave() {
        app::defineScene("empty", [] { return std::make_unique<app::MyScene>(); });
        app::gotoScene({"empty", {}, {}});
        ticks(2);
    }
    SceneGame& screen() { return dynamic_cast<SceneGame&>(*app::currentScene()); }
    Calls calls;
    Ref<FakeCarGame> game;
    CarGameChoices choices;
};

TEST_F(CarScreen, PlaysALevelAndAnother) {
    EXPECT_EQ(calls.take(), "level none, create, light false, start, startTracking");
    save("car");
    finger.down(248, 768 + 2 * 248);
    save("car_pressed");
    finger.up();
    EXPECT_EQ(calls.take(), "down, up");
    finger.down(2048 - 95, 768);  // the horn shows its second face until it has ended
    finger.up();
    EXPECT_EQ(calls.take(), "horn");
    finger.down(2048 - 95, 95);
    finger.up();
    EXPECT_EQ(calls.take(), "light true");
    ticks(30);
    save("car_horn");
    game->sounds.ended();

    for (platform::Point at : {platform::Point{60, 60}, {95, 95}}) {  // the arrow brings the pause button
        finger.down(at.x, at.y);
        finger.up();
        ticks(40);
    }
    save("car_pause");
    EXPECT_EQ(calls.take(), "car.setPower false, carMoveStop, pause");
    ticks(60);
    tap("play");
    EXPECT_EQ(calls.take(), "resume");
    screen().pauseGame();
    ticks(60);
    EXPECT_EQ(things("home").size(), 1u) << "there is a way out";
    tap("replay");
    ticks(100);
    EXPECT_EQ(calls.take(), "car.setPower false, carMoveStop, pause, exit, level none, create, light false, start, "
                            "startTracking");
    game->finish();
    choices.onLevel(7);
    ticks(100);
    EXPECT_EQ(calls.take(), "pause, stopBg, stars 2, moveIn 1000, exit, level 7, create, light false, start, "
                            "startTracking");
    game->finish();
    EXPECT_EQ(calls.take(), "pause, stopBg, stars 2, moveIn 1000");
    choices.onBack();
    ticks(100);
    EXPECT_EQ(calls.take(), "exit");
    EXPECT_NE(app::currentScene(), nullptr);
}

TEST_F(CarScreen, ItMayBeLeftBehindTheCurtain) {
    const std::string name = platform::scenes().currentName();
    screen().restart();
    leave();
    app::gotoScene({name, {}, {}});  // again
    calls.take();
    ticks(100);
    EXPECT_EQ(calls.take(), "startTracking");

    leave();
    app::gotoScene({name, {}, {}});
    ticks(20);  // half a second after its beginning, a game lowers the curtain
    calls.take();
    screen().restart();
    ticks(20);
    screen().restart();
    ticks(100);
    EXPECT_EQ(calls.take(), "exit, level none, create, light false, start, startTracking");
}

TEST_F(CarScreen, CountsStarsByTime) {
    const std::pair<double, int> cases[] = {{64.9, 3}, {65, 2}, {79.9, 2}, {80, 1}, {99.9, 1}, {100, 0}};
    for (auto [seconds, stars] : cases) EXPECT_EQ(SceneGame::starsFor(seconds), stars);
}

TEST_F(CarScreen, ItsButtonsSlideAway) {
    lib::TransitionManager transMgr;
    int touched = 0;
    auto controller = make<Controller>(transMgr, [&](platform::TouchEvent&) { ++touched; });
    platform::stage()->insert(controller);
    controller->show();
    const double shown = controller->controlLeft->y();
    finger.down(controller->controlLeft->x(), shown);
    controller->cancelAll();
    EXPECT_EQ(touched, 2);
    controller->hide();
    controller->hide();
    ticks(25);
    EXPECT_GT(controller->controlRight->y(), 1536);
    controller->show();
    ticks(25);
    EXPECT_EQ(controller->controlRight->y(), shown);
    controller->removeSelf();
}

}  // namespace
