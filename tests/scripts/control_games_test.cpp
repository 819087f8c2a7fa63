#include "lib/collections/helper.h"
#include "scripts/mini_games/control.h"
#include "support/picture_games.h"

using namespace scripts;
using platform::Point;
using platform::Ref;

namespace {

// Writes down how it is steered.
class Steered : public Action {
public:
    Steered(std::string& log, std::string type = "") : log(log) { actType = std::move(type); }
    bool onControlUpdate(const ControlUpdate& update) override {
        for (const auto& [key, value] : update) log += key + "=" + value.toText() + " ";
        log += "| ";
        return true;
    }

private:
    void run(LevelContext&) override {}
    std::string& log;
};

class ControlGames : public PictureGames {
protected:
    ControlGames() {
        host.game_->sigRegister("n", [this](const Properties& event) { told += event.get("s").toText() + " "; });
        write("ui/wheel", {thing("wheel", {200, 200}, 420, 90, "#8d6e63", "ext_id=1")});
        write("ui/crank",
              {thing("base", {300, 300}, 170, 170, "#607d8b"), thing("stick", {300, 220}, 30, 160, "#b0bec5"),
               thing("knob", {300, 140}, 70, 70, "#e53935",
                     "ext_id=1,joystick_base=base,joystick_body=stick,joystick_radius=80")});
        write("ui/line",
              {thing("line", {500, 100}, 600, 30, "#90a4ae"),
               thing("lever", {230, 100}, 70, 100, "#fb8c00", "ext_id=1,slider_region=line,slider_level=3")});
        platform::physics().start();
    }
    static std::string note(const std::string& text) { return "event_dispatcher,game=root,event=n,s=" + text; }
    static platform::Json thing(const std::string& name, Point at, double width, double height, const char* color,
                                const std::string& properties = "", Scripts scripts = {},
                                const std::string& body = "") {
        if (!properties.empty()) scripts["onLoad"] = "prop," + properties;
        platform::Json made = box(name, scripts, {at.x, at.y, width, height, body});
        made["color"] = color;
        return made;
    }
    // What the player drives in most of these games.
    static platform::Json cart(const Scripts& scripts = {}) {
        return thing("cart", {700, 600}, 300, 120, "#3949ab", "ext_id=1", scripts, "dynamic");
    }

    Control& control() { return static_cast<Control&>(game()); }
    // What tells how the object is steered, besides what its own script has there.
    void record(const std::string& name, const std::string& type = "") {
        auto action = platform::make<Steered>(steered, type);
        action->ctx = &game().context();
        action->target = object(name);
        action->properties = {{"context", "self"}, {"game", "self"}, {"role", "self"}};
        notes(*object(name)).actions["onPlayerTrigger"].push_back(action);
    }
    std::string taken(std::string& log) { return std::exchange(log, ""); }

    // On the controller.
    Point at(const std::string& knob) {
        for (const auto& context : session->contexts())
            if (LevelObject* found =
                    context->currentLoader ? context->currentLoader->spriteWithUniqueName(knob) : nullptr)
                return found->view->contentBounds().centre();
        throw std::runtime_error("no knob " + knob);
    }
    void hold(const std::string& knob) { finger.down(at(knob).x, at(knob).y); }
    // Turns what is held about the middle of something.
    void turn(const std::string& pivot, double degrees) {
        const Point to = lib::rotateAboutPoint(finger.at, at(pivot), degrees);
        finger.to(to.x, to.y);
    }
    bool isShown() { return control().controller->contentBounds().yMin < lib::screen::B; }

    std::string told, steered;
};

TEST_F(ControlGames, ButtonsDriveAllObjectsOfTheirName) {
    const Scripts heard = {
        {"onButtonPress", note("press")}, {"onPlayerTrigger", note("go")}, {"onButtonRelease", note("up")}};
    write("ui/buttons", {thing("ok", {100, 100}, 160, 160, "#43a047", "ext_id=lamp",
                               {{"onButtonPress", note("ui")}, {"onButtonRelease", "prop,alpha=1"}}),
                         thing("dumb", {300, 100}, 160, 160, "#bdbdbd", "ext_id=lamp")});
    play("control,ui=buttons", {thing("lamp", {600, 500}, 200, 200, "#fdd835", "ext_id=lamp", heard),
                                thing("lamp2", {900, 500}, 200, 200, "#fdd835", "ext_id=lamp", heard),
                                thing("other", {1200, 500}, 200, 200, "#ef5350", "ext_id=x", heard)});
    save("control");
    hold("ok");
    EXPECT_EQ(taken(told), "ui press go press go ");
    finger.up();
    EXPECT_EQ(taken(told), "up up ");
    hold("dumb");
    finger.up();
    EXPECT_EQ(taken(told), "");

    run("mini_game_stop,context=piece", "piece");
    wait(400);
    EXPECT_FALSE(isShown());
    run("mini_game_play,context=piece", "piece");
    wait(400);
    EXPECT_TRUE(isShown());
}

TEST_F(ControlGames, ACrankTurnsOneWayUntilItIsFree) {
    play("control_joystick,ui=crank,ext_direction=1",
         {cart({{"onPlayerTrigger", note("go") + ";move_to,dx=800,speed=0,check_complete=false"}})});
    record("cart");
    save("control_joystick");
    const double before = object("cart")->view->x();
    hold("knob");
    turn("base", 40);  // 40 degrees in one frame: more than it may
    EXPECT_EQ(taken(told), "go ");
    EXPECT_EQ(taken(steered), "moveSpeed=300 rotateSpeed=300 | ");
    EXPECT_EQ(host.calls.take(), "sound handauge1");
    wait(20);
    EXPECT_GT(object("cart")->view->x(), before);
    EXPECT_EQ(taken(steered), "");
    wait(40);
    EXPECT_EQ(taken(steered), "moveSpeed=0 rotateSpeed=0 | ");
    turn("base", -20);
    turn("base", 3);  // too little
    EXPECT_EQ(taken(steered), "moveSpeed=0 rotateSpeed=0 | ");
    runActions(game().context(), "set,start_move=true", object("cart"));
    wait(40);
    taken(steered);
    turn("base", -20);
    EXPECT_EQ(taken(steered), "moveSpeed=-300 rotateSpeed=-300 | ");
    EXPECT_EQ(taken(told), "");
    control().controller->reset();
    turn("base", -20);
    EXPECT_EQ(taken(told), "go ");

    // It can be played again.
    run("mini_game_stop,context=piece", "piece");
    wait(400);
    EXPECT_TRUE(getVariable(game().context(), "$start_move").isNothing());
    taken(steered);
    run("mini_game_play,context=piece", "piece");
    wait(400);
    hold("knob");
    turn("base", -20);
    turn("base", 60);
    EXPECT_EQ(taken(steered), "moveSpeed=0 rotateSpeed=0 | moveSpeed=300 rotateSpeed=300 | ");
}

TEST_F(ControlGames, TheLevelSetsTheRadiusOfTheCrank) {
    play("control_stone,ui=crank,rotateSpeed=45,ui_type=controller_joystick_three",
         {thing("stone", {800, 600}, 200, 200, "#78909c", "ext_id=1")});
    save("control_stone");
    EXPECT_EQ(control().stickRadius, 45);
    record("stone");
    hold("knob");
    turn("base", 90);
    EXPECT_EQ(taken(steered), "moveSpeed=450 rotateSpeed=450 | ");
}

TEST_F(ControlGames, TheRadiusOfItsOwnWins) {
    play("control_joystick,ui=crank,rotateSpeed=45,stickRadius=20", {cart()});
    EXPECT_EQ(control().stickRadius, 20);
}

TEST_F(ControlGames, AWinchTurnsByItsJoints) {
    play("control_cable_car,ui=line,ui_type=controller_slider_stick",
         {cart(), thing("wire", {1000, 300}, 1400, 12, "#455a64")});
    save("control_cable_car");
    record("cart", "lh_joint_ctrl");
    record("cart");
    hold("lever");
    finger.by(20, 0);  // still the first step
    EXPECT_EQ(taken(steered), "");
    finger.by(170, 0);
    EXPECT_TRUE(host.calls.has("sound slider_stick1"));
    wait(60);
    taken(steered);
    ControlUpdate update = {{"moveSpeed", 10}, {"rotateSpeed", 5}};
    control().onControlUpdate("onPlayerTrigger", *object("cart"), update);
    EXPECT_EQ(taken(steered),
              "isMotorEnabled=true maxMotorTorque=300000 motorSpeed=15 | moveSpeed=40 rotateSpeed=5 | ");
    EXPECT_EQ(numberOf(update.get("moveSpeed")), 40);
}

TEST_F(ControlGames, AnElevatorsSliderGoesWhenItIsThere) {
    play("control_elevator,ui=line,ui_type=controller_console",
         {cart(), thing("shaft", {700, 700}, 340, 900, "#cfd8dc")});
    save("control_elevator");
    record("cart");
    hold("lever");
    wait(20);
    finger.by(100, 0);
    EXPECT_NE(taken(steered).find("moveSpeed="), std::string::npos);
    run("mini_game_excute,context=piece", "piece");
    wait(400);
    EXPECT_FALSE(isShown());
}

TEST_F(ControlGames, AnElevatorWithACrankLetsTheCarGo) {
    play("control_joystick_elevator,ui=crank,ui_type=controller_joystick",
         {thing("lift", {700, 700}, 400, 60, "#8d6e63", "ext_id=elevator", {}, "dynamic"),
          thing("red", {400, 400}, 80, 80, "#e53935", "ext_id=light_red"),
          thing("green", {400, 500}, 80, 80, "#43a047", "ext_id=light_green"), cart()});
    save("control_joystick_elevator");
    EXPECT_TRUE(object("red")->view->isVisible());
    EXPECT_FALSE(object("green")->view->isVisible());
    runActions(game().context(), "set,elevator_stop=true", object("lift"));
    wait(500);
    EXPECT_FALSE(object("red")->view->isVisible());
    EXPECT_TRUE(object("green")->view->isVisible());
    EXPECT_EQ(object("lift")->view->body()->type(), platform::BodyType::fixed);
    EXPECT_TRUE(host.calls.has("game.setCarControllable true"));
    EXPECT_FALSE(isShown());
    host.game_->sigEmit("game_car_control_began");
    EXPECT_TRUE(getVariable(game().context(), "$elevator_stop").isNothing());
}

TEST_F(ControlGames, ABoatStopsWhereTheMessengerWaits) {
    play("boat_transport_car,ext_ui=wheel",
         {cart(), thing("quay", {1500, 700}, 200, 300, "#795548", "ext_id=block,sensor=true", {}, "dynamic"),
          thing("messenger", {1300, 560}, 60, 60, "#ab47bc", "ext_id=MESSENGER", {}, "static")});
    save("boat_transport_car");
    record("cart");
    hold("wheel");
    const Point hub = finger.at;
    finger.to(hub.x + 100, hub.y);
    finger.up();
    wait(400);
    taken(steered);

    ControlUpdate half = {{"value", 0.5}, {"phase", "moved"}}, rest = {{"moveSpeed", 0}};
    control().onControlUpdate("onPlayerTrigger", *object("cart"), half);
    control().onControlUpdate("onPlayerTrigger", *object("cart"), rest);
    EXPECT_EQ(taken(steered), "moveSpeed=250 phase=moved value=0.5 | ");

    run("stop_npc_car,id=piece,trigger=npc", "piece");
    host.calls.take();
    run("mini_game_stop,context=piece", "piece");
    run("mini_game_stop,context=piece", "piece");
    wait(700);
    EXPECT_EQ(object("cart")->view->body()->type(), platform::BodyType::fixed);
    EXPECT_EQ(object("quay")->view->body()->type(), platform::BodyType::fixed);
    EXPECT_EQ(host.calls.take(), "sound minigame_end, car.changeHeadPhysicType dynamic");  // once
    EXPECT_FALSE(isShown());
}

TEST_F(ControlGames, ACannonTakesTheBomb) {
    play("cannon",
         {thing("cannon", {1300, 700}, 360, 140, "#37474f", "ext_id=bomb_bounds", {{"onPlayerTrigger", note("fire")}}),
          thing("bomb", {500, 700}, 90, 90, "#212121", "ext_id=bomb", {{"onTouch", "enable_drag"}}, "dynamic")});
    save("cannon");
    run("mini_game_excute,context=piece", "piece");
    EXPECT_EQ(taken(told), "fire ");
    EXPECT_FALSE(object("bomb")->view->isVisible());
    wait(50);
    EXPECT_EQ(object("bomb")->view->body()->type(), platform::BodyType::fixed);
}

TEST_F(ControlGames, APictureOfEachObjectChoosesIt) {
    write("ui/frames", {thing("frame", {100, 100}, 160, 160, "#ffffff", "ext_id=a")});
    play("control,ui=frames,ui_type=selector",
         {thing("tower", {600, 500}, 100, 400, "#5c6bc0", "ext_id=a", {{"onPlayerTrigger", note("tower")}})});
    save("selector");
    hold("frame");
    finger.up();
    EXPECT_EQ(taken(told), "tower ");
    EXPECT_EQ(errorOf([&] { newController("knobs", control(), {}, ""); }), "controller knobs not exists");
}

TEST_F(ControlGames, WhatAControllerLacksIsLeftOut) {
    write("ui/half", {thing("knob", {300, 140}, 70, 70, "#e53935", "ext_id=1,joystick_base=nothing"),
                      thing("ok", {100, 100}, 160, 160, "#43a047", "ext_id=2")});
    play("control_joystick,ui=half", {cart()});
    EXPECT_TRUE(isShown());
    hold("knob");
    finger.by(50, 50);
    finger.up();

    auto none = newController("controller_steer", control(), {object("cart")}, "nowhere");
    none->show();
    EXPECT_EQ(none->position(), (Point{lib::screen::CX, lib::screen::B - 20}));
    none->clearSelf();
    none->clearSelf();
}

TEST_F(ControlGames, WhatIsClearedInTheMiddleOfATurnIsGone) {
    play("control_joystick,ui=crank", {cart({{"onPlayerTrigger", "set,a=1"}})});
    session->customSignal.registerHandler(root(), *object("cart"), Trigger::playerTrigger,
                                          [this](LevelObject&) { root().clear(); });
    hold("knob");
    turn("base", 40);
    finger.by(50, 50);
    finger.up();
    wait(200);
    EXPECT_EQ(session->contexts().size(), 1u);
    EXPECT_EQ(host.groups.miniGameGroup->numChildren(), 0);
}

}  // namespace
