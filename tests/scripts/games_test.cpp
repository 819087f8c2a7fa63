#include "lib/ui/image_maker.h"
#include "scripts/games/base_game.h"
#include "scripts/games/clock.h"
#include "scripts/games/endless_moving_object.h"
#include "scripts/games/game_role.h"
#include "scripts/games/left_right_mover.h"
#include "support/script_test.h"

using namespace scripts;
using platform::make;
using platform::Ref;
using platform::SystemEvent;

namespace {

class Games : public GameTest {
protected:
    ~Games() override { platform::stage()->removeChildren(); }
    static void send(SystemEvent::Type type) {
        SystemEvent event{type, ""};
        platform::programEvents().dispatchToAll(event);
    }
    Ref<platform::Group> view = platform::stage()->add<platform::Group>();
};

TEST_F(Games, StandStillInTheBackground) {
    std::string log;
    struct Race : BaseGame {
        Race(platform::Group* view, std::string& log) : BaseGame(nullptr, view, {"race"}), log(log) {}
        void onCreate() override { log += "create "; }
        void onStart() override { log += "start "; }
        void onPause() override { log += "pause "; }
        void onResume() override { log += "resume "; }
        void onExit() override { log += "exit "; }
        std::string& log;
    };
    defineGame("race", [&](auto*, platform::Group* group, const auto&, const auto&) { return make<Race>(group, log); });
    EXPECT_FALSE(createGame(nullptr, view, {"chess"}));
    Ref<BaseGame> game = createGame(nullptr, view, {"race"});
    game->start();
    int rung = 0;
    game->context->timerMgr.setInterval(50, [&] { ++rung; });
    send(SystemEvent::Type::suspend);
    ticks(20);
    EXPECT_EQ(rung, 0);
    send(SystemEvent::Type::resume);
    game->pause();  // by the player: coming back changes nothing
    send(SystemEvent::Type::suspend);
    send(SystemEvent::Type::resume);
    EXPECT_TRUE(game->isPaused());
    game->resume();
    ticks(20);
    EXPECT_GT(rung, 0);
    game->exit();
    game->exit();
    EXPECT_EQ(log, "create start pause resume pause resume exit ");
}

TEST_F(Games, ARoleActsAndChanges) {
    GameContext context;
    auto role = make<GameRole>(context, view);
    std::string log;
    struct Say : lib::Action {
        Say(std::string& log, std::string word) : log(log), word(std::move(word)) {}
        void start() override {
            log += word;
            over();
        }
        std::string& log;
        std::string word;
    };
    role->registerAction("say", [&](GameRole&, const std::any& params) {
        return std::make_unique<Say>(log, std::any_cast<const char*>(params));
    });
    role->addAction("say", "hello ");
    EXPECT_THROW(role->addAction("sing"), std::logic_error);

    struct Mood : RoleState {
        Mood(std::string name, std::string& log) : RoleState(std::move(name)), log(log) {}
        void enter(const lib::StateEvent&) override { log += role ? name + " " : "nobody "; }
        void onDestroy() override { log += "-" + name + " "; }
        std::string& log;
    };
    for (const char* mood : {"calm", "angry"}) role->registerState(std::make_unique<Mood>(mood, log));
    role->addStateEvents({{"tease", {"calm"}, "angry"}, {"stroke", {"angry"}, "calm"}});
    role->fsm->start("calm");
    role->doStateEvent("stroke");
    role->doStateEvent("tease");
    role->destroyRole();
    role->destroyRole();
    role->addAction("say", "bye ");
    EXPECT_EQ(log, "hello calm -calm angry -angry ");
}

TEST_F(Games, TheClockEndsOnceAndDoesNotCountPauses) {
    auto clock = make<Clock>(view, 1);
    int ended = 0;
    clock->timesUp([&] { ++ended; });
    clock->start();
    ticks(31);
    clock->pause();
    ticks(60);
    clock->resume();
    ticks(25);
    EXPECT_EQ(ended, 0);
    ticks(10);
    EXPECT_EQ(ended, 1);
    clock->resume();
    ticks(10);
    EXPECT_EQ(ended, 1);
    clock->removeSelf();
}

TEST_F(Games, AStripNeverEnds) {
    lib::imageMaker() = [](const std::string&) { return make<platform::Rect>(600, 20); };
    for (int direction : {-1, 1}) {
        auto strip = make<EndlessMoving>("hills.png", EndlessMoving::Options{.speed = 4, .dir = direction});
        strip->initialize();
        auto first = direction < 0 ? strip->members.front() : strip->members.back();
        ticks(1);
        EXPECT_EQ(direction < 0 ? strip->members.back() : strip->members.front(), first);
        EXPECT_EQ(strip->members[2]->x() - strip->members[0]->x(), 1200);
        strip->removeSelf();
    }
}

TEST_F(Games, AMoverTurnsAtTheEdge) {
    GameContext context;
    auto snail = view->add<platform::Rect>(40, 20);
    auto* mover = lib::Component::add<LeftRightMover>(
        snail.get(), {.context = &context, .facing = -1,
                      .isArrivedRightEdge = [&] { return snail->x() >= 20; },
                      .isArrivedLeftEdge = [&] { return snail->x() <= -20; }});
    ticks(5);
    EXPECT_EQ(snail->x(), 0);
    mover->move(4);
    ticks(6);
    EXPECT_EQ(mover->getMoveDir(), 1);
    EXPECT_EQ(mover->nearWhichEdge(), -1);
    mover->turnDir(-1);  // it is turning already
    ticks(14);
    EXPECT_EQ(mover->getMoveDir(), 1);
    EXPECT_EQ(snail->xScale(), -1);  // its picture looks to the left
    int entered = 0;
    mover->events.listen<LeftRightMover::EnterEdge>(this, [&](auto& event) { entered = event.edge; });
    ticks(20);
    EXPECT_EQ(entered, 1);
    EXPECT_EQ(mover->getMoveDir(), 1);
    const double before = snail->x();
    context.onPause();
    ticks(5);
    EXPECT_EQ(snail->x(), before);
    snail->removeSelf();
}

}  // namespace
