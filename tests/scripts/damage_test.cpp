#include <random>

#include "scripts/actions/tables.h"
#include "support/picture_games.h"

using namespace scripts;

namespace {

// Level files may say anything, and a level may end at any moment. The game goes on, and nothing is left behind.
// --gtest_shuffle --gtest_repeat=100 tries other cases.
class Damage : public PictureGames {
protected:
    Damage() {
        session->end();
        platform::physics().start();
        write("next", {box("a", {{"onTouch", "prop,alpha=1"}})});
        const Scripts odd = {{"onLoad", "prop,ext_id=1,slider_region=base,slider_level=-1e99,joystick_base=base,"
                                        "joystick_body=ok,joystick_radius=-1e99"}};
        write("ui/panel", {box("base", {}, {.x = 300}), box("odd", odd, {.x = 200}),
                           box("ok", {{"onLoad", "prop,ext_id=1"}, {"onButtonPress", "stop"}})});
    }
    ~Damage() override { platform::audio::stop(); }

    // A new game. Its levels' scripts can end them, and the whole game, by its signals "clear" and "end".
    void begin() {
        session = platform::make<LevelSession>(host);
        host.game_->sigClearAll();
        host.game_->sigRegister("clear", [this](const Properties&) {
            if (!session->hasEnded()) root().clear();
        });
        host.game_->sigRegister("end", [this](const Properties&) { session->end(); });
    }
    void finish() {
        session->end();
        wait(50);
        EXPECT_EQ(host.groups.miniGameGroup->numChildren(), 0);
        EXPECT_EQ(host.manager.grounds->numChildren(), 0);
    }
    void tryTo(const std::string& script, const std::string& name) {
        platform::guarded([&] { run(script, name); });
    }

    int upTo(int number) { return static_cast<int>(chance() % number); }
    bool maybe() { return upTo(2) == 0; }
    template <class List>
    auto oneOf(const List& list) {
        return list[upTo(std::size(list))];
    }
    std::mt19937 chance{static_cast<unsigned>(testing::UnitTest::GetInstance()->random_seed()) + 1};
};

TEST_F(Damage, AnyActionMayBeAskedForAnything) {
    static const char* const texts[] = {"true", "false", "a", "b", "{a,b,c,d}", "nobody", "$x", "default", "weld", "rain",
                                        "dynamic", "touch", "next", "show", "{prop,alpha=0.5}", "{remove}", "{{,=;}",
                                        "{event_dispatcher,game=root,event=clear}"};
    static const char* const more[] = {"", "", ",context=d", ",game=root", ",delay=20", ",x=1e300,width=-5,xScale=0",
                                       ",linearVelocity=1e5_-1e5", ",isMotorEnabled=bool#true"};
    auto valueOf = [&](const Property& property) -> std::string {
        if (property.type != parseNumber) return oneOf(texts);
        const double numbers[] = {property.limit.min, property.limit.max, 0, 1, 0.5};
        return numberText(std::clamp(oneOf(numbers), -1e300, 1e300));
    };
    for (const ActionTable& table : actionTables()) {
        for (const ActionClass& action : table) {
            if (!action.isListed || !action.make) continue;
            begin();
            show({box("a", {{"onPlayerTrigger", "stop"}}, {.body = "dynamic"}), box("b"), box("c", {}, {.body = "static"}),
                  group("d", {box("e")}, {{"onLoad", "level_insert_game"}})});
            for (int i = 0; i < 12 && !session->hasEnded(); ++i) {
                std::string script = action.name;
                for (const Property& each : action.propertiesSchema)
                    if (each.isRequired || maybe()) script += "," + each.name + "=" + valueOf(each);
                SCOPED_TRACE(script += oneOf(more));
                tryTo(script, maybe() ? "a" : "b");
                ticks(3);
            }
            finish();
        }
    }
}

TEST_F(Damage, AGameMayEndInTheMiddleOfAnything) {
    static const char* const kinds[] = {
        "base", "match", "match_road", "stone_match", "toy_brick", "train_match", "transport_objects", "control",
        "control_cable_car", "control_elevator", "control_joystick", "control_joystick_elevator", "boat_transport_car",
        "cannon"};
    static const char* const controllers[] = {"controller_base", "controller_console", "controller_joystick",
                                              "controller_slider_stick", "controller_steer", "selector", "nothing"};
    static const char* const ids[] = {"1", "2", "num1", "num2", "num", "train_tail", "truck_tail", "object", "bomb",
                                      "bomb_bounds", "elevator", "light_red", "block", "MESSENGER", "MINI_GAME_END", ""};
    static const char* const bodies[] = {"", "static", "dynamic", "kinematic"};
    static const char* const orders[] = {
        "remove", "enable_drag", "mini_game_play", "mini_game_stop", "mini_game_excute",
        "set,start_move=true,elevator_stop=true", "stop_npc_car,id=piece,trigger=x",
        "lh_joint_ctrl,pattern=x;move_to,dx=10;rotate"};
    static const char* const ends[] = {"event_dispatcher,game=root,event=clear", "event_dispatcher,game=root,event=end"};
    for (const char* kind : kinds) {
        for (int round = 0; round < 4; ++round) {
            SCOPED_TRACE(kind);
            begin();
            const std::string setUp = std::string("set_level_props,ui=panel,ext_ui=panel,script=") + kind;
            std::vector<platform::Json> parts = {box("p0", {{"onLoad", setUp + ",ui_type=" + oneOf(controllers)}})};
            for (int i = 1; i < 7; ++i) {
                Scripts scripts = {{"onLoad", std::string("prop,ext_id=") + oneOf(ids)}};
                for (const char* key : {"onPlayerTrigger", "onTouch", "onButtonPress"})
                    if (maybe()) scripts[key] = maybe() ? oneOf(orders) : oneOf(ends);
                parts.push_back(box("p" + std::to_string(i), scripts, {300.0 * i - 200, 600, 200, 150, oneOf(bodies)}));
            }
            platform::guarded([&] { show({group("piece", parts, {{"onLoad", "level_insert_game,isUnity=true"}})}); });
            if (!session->hasEnded()) tryTo("mini_game_play,context=piece", "piece");
            wait(1700);  // what it shows is there

            Finger fingers[] = {{1}, {2}};
            for (int i = 0; i < 60 && !session->hasEnded(); ++i) {
                Finger& one = fingers[upTo(2)];
                const int what = upTo(100);
                if (what < 30) one.down(upTo(2048), 1536 - upTo(250));  // where strips and controls are
                else if (what < 50) one.by(upTo(200) - 100, -100);
                else if (what < 70) one.to(100 + 300 * upTo(6), 600);  // where things belong
                else if (what < 85) one.up();
                else if (what < 97) tryTo(oneOf(orders) + std::string(",context=piece"), "p" + std::to_string(upTo(7)));
                else root().clear();
                ticks(upTo(4));
            }
            session->end();
            for (Finger& each : fingers) each.up();
            finish();
        }
    }
}

}  // namespace
