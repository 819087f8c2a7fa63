#include "scripts/mini_games/tools/train_match_picker.h"
#include "support/picture_games.h"

using namespace scripts;
using platform::Json;
using platform::Point;
using platform::Ref;

namespace {

class TrainGames : public PictureGames {
protected:
    TrainGames() { platform::physics().start(); }

    static ScriptTest::Scripts named(const std::string& extId) { return {{"onLoad", "prop,ext_id=" + extId}}; }

    // A vehicle on two wheels, standing until it may go. Its wagons ride on it; under each is the place to drop on.
    static std::vector<Json> vehicle(const std::string& tail, int numWagons) {
        std::vector<Json> parts = {box("ground", {}, {1600, 1000, 6000, 60, "static"})};
        Json chassis = box("chassis", named(tail), {900, 880, 1000, 40, tail == "train_tail" ? "static" : "dynamic"});
        chassis["physic_properties"]["gravity_scale"] = 1;
        chassis["color"] = "#577590";
        parts.push_back(chassis);
        for (const auto& [name, x] : {std::pair{"w1", 500.0}, {"w2", 1300.0}}) {
            Json wheel = box(name, {}, {x, 920, 100, 100, "dynamic"});
            Json& fixture = wheel["physic_properties"]["fixtures"][0];
            fixture.erase("box");
            fixture["radius"] = 50;
            fixture["friction"] = 1;
            wheel["physic_properties"]["gravity_scale"] = 1;
            wheel["color"] = "#f9c74f";
            parts.push_back(wheel);
            parts.push_back(joint("wheel_joint_" + std::string(name), "pivot", name, "chassis"));
        }
        for (int i = 1; i <= numWagons; ++i) {
            const std::string number = std::to_string(i), name = "wagon" + number;
            const double x = 900 + 300 * (i - (numWagons + 1) / 2.0);
            parts.push_back(box("place" + number, named(number), {x, 740, 240, 240}));
            parts.back()["color"] = "#ffffff80";
            parts.push_back(box(name, named("num" + number), {x, 760, 200, 200, "dynamic"}));
            parts.back()["color"] = "#f3722c";
            parts.push_back(joint("hold" + number, "weld", "chassis", name));
        }
        return parts;
    }
    static Json joint(const std::string& name, const char* type, const std::string& a, const std::string& b) {
        return {{"joint", true}, {"type", type}, {"name", name}, {"a", a}, {"b", b}};
    }
    // Drags every picture to the place of this number until one of them stays there.
    void fill(int number) {
        for (const auto& cell : cells()) {
            host.calls.take();
            drag(cell, object("place" + std::to_string(number))->view->contentBounds().centre());
            const bool fits = host.calls.has("sound right1");
            wait(fits ? 210 : 310);
            if (fits) return;
        }
        ADD_FAILURE() << "nothing fits " << number;
    }
};

TEST_F(TrainGames, AFullTrainLeaves) {
    play("train_match", vehicle("train_tail", 3));
    ASSERT_EQ(cells().size(), 5u);
    save("train_match");
    for (int number : {1, 2}) fill(number);
    run("mini_game_play,context=piece", "piece");  // does not arm it twice
    fill(3);
    save("train_match_full");
    host.calls.take();
    wait(1100);
    EXPECT_EQ(host.calls.take(), "");
    wait(150);
    EXPECT_EQ(host.calls.take(), "sound minigame_train_beep, truckMove minigame_train_move");
    wait(1500);
    save("train_match_leaves");
    const double before = object("chassis")->view->x();
    wait(100);
    EXPECT_GT(object("chassis")->view->x(), before + 10);
    EXPECT_NEAR(object("wagon3")->view->x() - object("chassis")->view->x(), 300, 5);
    for (int i = 0; i < 900 && ends == 0; ++i) ticks(1);
    EXPECT_GT(object("chassis")->view->contentBounds().xMin, 2048);
    wait(500);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(host.calls.has("truckStop minigame_train_move"));
}

TEST_F(TrainGames, ALongTrainHasAPictureForEachWagon) {
    play("train_match", vehicle("train_tail", 7));
    EXPECT_EQ(cells().size(), 7u);
}

TEST_F(TrainGames, ATrainWithoutWagonsWaits) {
    play("train_match", vehicle("train_tail", 0));
    EXPECT_EQ(game().view->numChildren(), 0);  // nothing to do
}

TEST_F(TrainGames, StonesStay) {
    play("stone_match", vehicle("train_tail", 1));
    fill(1);
    wait(150);
    EXPECT_EQ(ends, 0);
    wait(60);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(host.calls.take(), "sound select_block, sound place_block, sound right1");
    save("stone_match");
}

TEST_F(TrainGames, AWagonNeedsItsPlace) {
    EXPECT_EQ(errorOf([&] { play("train_match", {box("a", named("num2"))}); }),
              "MiniGame TrainMatch Error! There is no match object for num2");
    EXPECT_EQ(host.groups.miniGameGroup->numChildren(), 0);
}

TEST_F(TrainGames, ATruckTakesItsLoadAway) {
    std::vector<Json> parts = vehicle("truck_tail", 0);
    parts.push_back(box("box", named("object"), {900, 700, 120, 120, "dynamic"}));
    parts.back()["physic_properties"]["gravity_scale"] = 1;
    parts.back()["color"] = "#90be6d";
    play("transport_objects", parts);
    run("enable_drag", "piece");
    for (int i = 0; i < 2; ++i) run("mini_game_excute,context=piece", "piece");
    wait(500);
    save("transport_objects");
    EXPECT_EQ(host.calls.take(), "truckMove minigame_train_move");
    wait(8000);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(object("box")->view->isVisible());
}

TEST_F(TrainGames, ALevelThatEndsSilencesItsTrain) {
    play("transport_objects", vehicle("truck_tail", 0));
    run("mini_game_excute,context=piece", "piece");
    root().clear();
    EXPECT_TRUE(host.calls.has("truckStop minigame_train_move"));
    wait(200);
    EXPECT_EQ(ends, 0);
}

// Strips for numbers and animals, which no game has yet. Both are played with one picture and its card on a wagon.
template <class Picker>
Ref<Picker> newStrip(MiniGameBase& game, LevelObject* region, LevelObject* wagon) {
    auto place = platform::make<MatchPlace>();
    place->matchRegion = region;
    place->matchView = wagon->view;
    std::vector<MatchPicture> pictures = {{"/shape03.png", {place}, wagon->view}, {"/shape04.png", {}, wagon->view}};
    auto strip = platform::make<Picker>(game, pictures, std::vector<Ref<LevelObject>>{region}, 1);
    game.view->insert(strip);
    strip->slideIn(1);
    return strip;
}

TEST_F(TrainGames, NumbersRideAlongAndAnimalsVanish) {
    show({box("region", {}, {600, 500, 300, 300}), box("wagon", {}, {600, 560, 120, 120, "kinematic"})});
    auto game = platform::make<MiniGameBase>(level, root());
    root().miniGames.push_back(game);
    game->SIG_DEFAULT = "done";
    int done = 0;
    game->sigRegister("done", [&](const Properties&) { ++done; });

    auto numbers = newStrip<TrainMatchNumberPicker>(*game, object("region"), object("wagon"));
    Ref<platform::DisplayObject> number;
    numbers->addGenerateObject = [&](const Ref<platform::DisplayObject>& made) { number = made; };
    wait(1600);
    drag(numbers->picker()->getList()[1], {600, 500});
    EXPECT_EQ(host.calls.take(), "sound select_block, sound wrong1");
    drag(numbers->picker()->getList()[0], {600, 500});
    wait(350);
    EXPECT_EQ(done, 0);
    wait(100);
    EXPECT_EQ(done, 1);
    ASSERT_TRUE(number);
    EXPECT_NEAR(number->y(), 650 - 0.48 * number->contentHeight(), 1);
    object("wagon")->view->body()->setLinearVelocity(200, 0);
    wait(1000);
    EXPECT_GT(number->x(), 700);
    numbers->removeSelf();

    auto animals = newStrip<TrainMatchAnimalPicker>(*game, object("region"), object("wagon"));
    wait(1600);
    drag(animals->picker()->getList()[0], {600, 500});
    EXPECT_EQ(game->view->numChildren(), 2);
    wait(450);
    EXPECT_EQ(game->view->numChildren(), 1);
    EXPECT_EQ(done, 2);
}

}  // namespace
