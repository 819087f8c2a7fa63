#include <gtest/gtest.h>

#include "lib/game/statemachine/simple_statemachine.h"
#include "lib/spare/async_state.h"
#include "platform/program/loop.h"

using namespace lib;

namespace {

// Writes down what happens to it.
template <class Base>
class Noting : public Base {
public:
    Noting(std::string name, std::string& log) : Base(std::move(name)), log(log) {}
    bool refuses = false;

protected:
    bool before(const StateEvent&) override { return !refuses; }
    void enter(const StateEvent&) override { log += " +" + this->name; }
    void leave(const StateEvent&) override { log += " -" + this->name; }
    void onDestroy() override { log += " x" + this->name; }

private:
    std::string& log;
};

class Machine : public testing::Test {
protected:
    template <class Base = BaseState>
    Noting<Base>* state(const std::string& name) {
        auto made = std::make_unique<Noting<Base>>(name, log);
        auto* answer = made.get();
        machine->registerStateObject(std::move(made));
        return answer;
    }
    std::string log;
    platform::Ref<StateMachine> machine = platform::make<StateMachine>();
};

TEST_F(Machine, LeadsFromStateToStateAndPutsEachAway) {
    state("idle");
    auto* run = state("run");
    machine->addEvent("go", {"idle"}, "run");
    machine->addEvent("run", {"idle"}, "run");
    machine->addEvent("stop", {"*"}, "idle");
    std::string changes;
    machine->addChangeStateListener([&](const StateEvent& event) { changes += event.from + ">" + event.to + " "; });
    machine->start("idle");
    EXPECT_EQ(log, " +idle");
    EXPECT_EQ(machine->doEvent("go"), StateMachine::Result::succeeded);
    EXPECT_FALSE(machine->doEvent("go"));
    EXPECT_EQ(log, " +idle -idle xidle +run");
    EXPECT_EQ(machine->doEvent("stop"), StateMachine::Result::succeeded);
    EXPECT_EQ(machine->doEvent("stop"), StateMachine::Result::noTransition);
    EXPECT_EQ(changes, "none>idle idle>run run>idle ");

    run->refuses = true;  // it is asked about the event of its own name
    EXPECT_EQ(machine->doEvent("run"), StateMachine::Result::cancelled);
    EXPECT_EQ(machine->doEventForce("run"), StateMachine::Result::succeeded);
    log.clear();
    machine->removeSelf();
    machine->removeSelf();
    EXPECT_EQ(log, " xrun");
    EXPECT_THROW(machine->canDoEvent("fly"), std::logic_error);
    machine->addEvent("fly", {"run"}, "air");
    EXPECT_THROW(machine->start("idle"), std::logic_error);
}

TEST_F(Machine, WaitsForAStateThatStillWorks) {
    auto* jump = state<AsyncState>("jump");
    state("idle");
    machine->addEvent("land", {"jump"}, "idle");
    machine->addEvent("jump", {"idle"}, "jump");
    machine->start("jump");
    EXPECT_EQ(machine->doEvent("land"), StateMachine::Result::pending);
    jump->interrupt();  // it does not allow that
    for (int i = 0; i < 5; ++i) platform::loop().tick();
    EXPECT_EQ(machine->getState(), "jump");
    EXPECT_FALSE(machine->doEvent("land"));
    jump->setInterruptable(true);
    jump->interrupt();
    platform::loop().tick();
    EXPECT_EQ(machine->getState(), "idle");
    EXPECT_EQ(log, " +jump -jump xjump +idle");
    machine->doEvent("jump");
    EXPECT_FALSE(jump->isCompleted());
    machine->doEvent("land");
    machine = nullptr;  // gone while a state works
    for (int i = 0; i < 5; ++i) platform::loop().tick();
}

TEST(SimpleStateMachine, CallsTheFunctionsOfItsStates) {
    std::string log;
    auto machine = simpleStateMachine("idle", {{"go", {"idle"}, "run"}, {"stop", {"run"}, "idle"}},
                                      {{"onEnter_run", [&](BaseState& state) { log += "in " + state.name; }},
                                       {"onLeave_run", [&](BaseState&) { log += " out"; }}});
    machine->doEvent("go");
    machine->doEvent("stop");
    EXPECT_EQ(log, "in run out");
}

}  // namespace
