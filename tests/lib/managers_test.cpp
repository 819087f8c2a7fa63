/*
 * Runs timers, transitions, signals, handler lists, undo history and the action queue through
 * their public calls, then compares counters or strings that the callbacks filled. Where time has
 * to pass, a test ticks the platform loop through play(), so delayed callbacks get their turn
 * inside that call. The managers and logs belong to single tests, but the action trail is reached
 * by free functions and keeps what earlier tests wrote. Callbacks capture locals by reference, so
 * those locals have to outlive whatever may still call them.
 */
#include <gtest/gtest.h>

#include "lib/core/undo_redo.h"
#include "lib/game/action/system_actions.h"
#include "lib/game/signal.h"
#include "lib/spare/object_pool.h"
#include "lib/spare/step_control.h"
#include "lib/spare/toggler.h"
#include "lib/system/action_trail.h"
#include "lib/system/timer_manager.h"
#include "lib/system/transition_manager.h"
#include "lib/ui/handlers.h"
#include "platform/display/shapes.h"
#include "platform/program/loop.h"

using namespace lib;
using platform::Field;
using platform::make;

namespace {

// The clock is read before each tick, so the last tick may begin just before the end and finish
// after it. Tests therefore keep a margin between a wait and the moments that matter. A wait of 0
// ticks nothing.
void play(double ms) {
    for (double end = platform::now() + ms; platform::now() < end;) platform::loop().tick();
}

TEST(TimerManager, PausesAndCancelsWhatItStarted) {
    int once = 0, often = 0;
    TimerManager manager;
    manager.setTimeout(100, [&] { ++once; });
    manager.setInterval(100, [&] { ++often; });
    manager.pauseAll();
    // Pausing twice must not count twice: the single resumeAll() below has to be enough to wake
    // both timers.
    manager.pauseAll();
    play(500);
    EXPECT_EQ(once + often, 0);
    manager.resumeAll();
    // 350 ms hold the interval's calls at 100, 200 and 300 but not the one at 400, which leaves 50
    // ms of slack on either side.
    play(350);
    EXPECT_EQ(once, 1);
    EXPECT_EQ(often, 3);
    manager.cancelAll();
    play(300);
    EXPECT_EQ(often, 3);
}

// The manager is a temporary that dies at the end of its own statement, while its timeout still
// has 50 ms to go. Its destructor must take the timeout along, since nobody is left to cancel it.
TEST(TimerManager, EndsWithItsOwner) {
    int calls = 0;
    { TimerManager().setTimeout(50, [&] { ++calls; }); }
    play(200);
    EXPECT_EQ(calls, 0);
}

TEST(TimerManager, AsksUntilTheAnswerIsYes) {
    int asked = 0, done = 0;
    TimerManager manager;
    // The question is repeated every 20 ms. The third yes must end the asking as well as call the
    // second function once: 400 ms would leave room for many more questions.
    manager.peroidCheck(20, [&] { return ++asked == 3; }, [&] { ++done; });
    play(400);
    EXPECT_EQ(asked, 3);
    EXPECT_EQ(done, 1);
}

TEST(TransitionManager, KeepsWhatIsLeftOverAPause) {
    auto box = make<platform::Rect>(10, 10);
    int completed = 0;
    TransitionManager manager;
    manager.add(box, {{Field::x, 100}}, {.time = 1000, .delay = 200, .onComplete = [&] { ++completed; }});
    // Of the 700 ms the delay takes 200, so 500 of 1000 are played and x is half of 100. The
    // tolerance of 3 allows for about 30 ms of lateness.
    play(700);
    double halfWay = box->x();
    EXPECT_NEAR(halfWay, 50, 3);
    // The result tells whether anything was paused by this very call, hence true and then false.
    EXPECT_TRUE(manager.pauseAll());
    EXPECT_FALSE(manager.pauseAll());
    auto late = make<platform::Rect>(10, 10);
    // A transition added during a pause has to wait as well, although pauseAll() ran before it
    // existed.
    manager.add(late, {{Field::x, 10}}, {.time = 100});
    play(2000);
    EXPECT_EQ(box->x(), halfWay);
    EXPECT_EQ(late->x(), 0);
    EXPECT_TRUE(manager.resumeAll());
    // 500 ms were left when the pause began. After 400 the box is still on its way, after 600 it
    // has arrived; the paused 2000 ms must not count.
    play(400);
    EXPECT_EQ(completed, 0);
    play(200);
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(box->x(), 100);
    EXPECT_EQ(late->x(), 10);
    EXPECT_FALSE(manager.cancelAll());
}

TEST(TransitionManager, APausedEntranceStillEndsWhereItShould) {
    auto box = make<platform::Rect>(10, 10);
    box->setX(40);
    TransitionManager manager;
    // addFrom() starts at the given 0 and ends where the box stood, at 40. The pause comes at
    // about 20, and a resume that took the current place for the goal would stop short of 40.
    manager.addFrom(box, {{Field::x, 0}}, {.time = 300});
    play(150);
    manager.pauseAll();
    manager.resumeAll();
    play(300);
    EXPECT_EQ(box->x(), 40);
}

TEST(TransitionManager, WhatACompletionStartsIsStillItsOwn) {
    auto box = make<platform::Rect>(10, 10);
    TransitionManager manager;
    // The callback runs while the manager is still busy with the finished transition. What it adds
    // after cancelAll() must survive that clean-up and stay known to the manager, or cancel(box)
    // below could not stop it.
    manager.add(box, {{Field::x, 10}}, {.time = 50, .onComplete = [&] {
                    manager.cancelAll();
                    manager.add(box, {{Field::x, 1000}}, {.time = 1000});
                }});
    play(200);
    EXPECT_EQ(manager.goingOn(), 1);
    manager.cancel(box);
    double x = box->x();
    play(200);
    EXPECT_EQ(box->x(), x);
}

TEST(SignalRegistry, CallsThoseWhoAreThere) {
    SignalRegistry signals;
    std::string calls;
    // The any_cast needs the exact type, so the emitted literal has to arrive as const char* and
    // not as a std::string.
    signals.registerOnce("go", [&](const std::any& value) { calls += std::any_cast<const char*>(value); });
    SignalRegistry::Id late = 0;
    // Changes made during an emit: the handler removed here has not had its turn and must not get
    // it, and the one added here must wait for the next emit. So the first emit gives "ab",
    // neither "abc" nor "abd". The id is captured by reference because it is known only after this
    // handler is registered.
    signals.registerHandler("go", [&] {
        calls += "b";
        signals.remove("go", late);
        signals.registerHandler("go", [&] { calls += "d"; });
    });
    late = signals.registerHandler("go", [&] { calls += "c"; });
    signals.emit("go", "a");
    EXPECT_EQ(calls, "ab");
    signals.clear("go");
    EXPECT_FALSE(signals.hasRegistered("go"));
    signals.emit("go", "a");
    EXPECT_EQ(calls, "ab");
}

TEST(SignalRegistry, ReachesAllNamesOfAPattern) {
    SignalRegistry signals;
    std::string calls;
    SignalRegistry::Id last = 0;
    // After the loop the variable holds the id of the last handler, the one for train_stop.
    for (const char* name : {"car_start", "car_stop", "train_stop"})
        last = signals.registerHandler(name, [&calls, name] { calls += std::string(name) + " "; });
    signals.emitPattern("_stop$");
    EXPECT_EQ(calls, "car_stop train_stop ");
    // A handler goes only if its id is listed and its name matches. This id belongs to train_stop,
    // so "^car" takes nothing away, while "^train" below does.
    signals.removePattern("^car", {last});
    EXPECT_TRUE(signals.hasRegistered("train_stop"));
    signals.removePattern("^train", {last});
    signals.clearPattern("start");
    calls.clear();
    signals.emitPattern(".");
    EXPECT_EQ(calls, "car_stop ");
}

TEST(Handlers, OneIsTakenAwayWhileTheyRun) {
    Handlers<int&> handlers;
    Handlers<int&>::Id second = 0;
    // The second handler is removed before its turn in the same run, so the sum stays 1 instead of
    // becoming 11.
    handlers.add([&](int& sum) { sum += 1, handlers.remove(second); });
    second = handlers.add([](int& sum) { sum += 10; });
    // Adding no function yields id 0 and leaves the list as it was, which the size of 1 at the end
    // confirms.
    EXPECT_EQ(handlers.add(nullptr), 0u);
    int sum = 0;
    handlers(sum);
    EXPECT_EQ(sum, 1);
    EXPECT_EQ(handlers.all().size(), 1u);
}

TEST(SmallTools, TakeTurnsAndHoldNothingTwice) {
    Toggler<int> toggler(5, 7);
    // The first two turns are taken in statements of their own because the operands of a sum have
    // no fixed order of evaluation. The turns 5, 7, 5 then read as 575.
    const int first = toggler.toggle(), second = toggler.toggle();
    EXPECT_EQ(first * 100 + second * 10 + toggler.toggle(), 575);
    EXPECT_FALSE(toggler.on);
    ObjectPool<int> pool;
    EXPECT_TRUE(pool.add(1));
    EXPECT_FALSE(pool.add(1));
    EXPECT_TRUE(pool.remove(1));
    EXPECT_FALSE(pool.remove(1));
}

TEST(StepControl, StaysWithinItsSteps) {
    StepControl control(3);
    EXPECT_FALSE(control.canBackward());
    // Steps run from 1 to 3, so the third call has nowhere to go and is held at 3.
    for (int i = 0; i < 3; ++i) control.forward();
    EXPECT_EQ(control.getStep(), 3);
    EXPECT_EQ(control.getStatus(), "forward");
    EXPECT_FALSE(control.canForward());
    control.setStep(0);
    // The status tells the direction last asked for, even at the lower limit where the step cannot
    // go further down.
    control.backward();
    EXPECT_EQ(control.getStep(), 1);
    EXPECT_EQ(control.getStatus(), "backward");
    control.setStep(7);
    EXPECT_EQ(control.getStep(), 3);
}

// ---- Undo ----

class UndoTest : public testing::Test {
protected:
    // Records one action with a step for each direction. Committing does not run the do step, so
    // only undo() and redo() write to the string.
    void edit(const std::string& name, UndoRedo::MergeMode mode = UndoRedo::MergeMode::disable) {
        log.createAction(name, mode);
        log.addDoMethod("redo" + name, [this, name] { replayed += "+" + name; });
        log.addUndoMethod("undo" + name, [this, name] { replayed += "-" + name; });
        log.commitAction();
    }
    UndoRedo log;
    std::string replayed;
};

TEST_F(UndoTest, ANewEditEndsTheRedoBranch) {
    EXPECT_FALSE(log.undo());
    edit("A");
    edit("B");
    EXPECT_TRUE(log.undo());
    EXPECT_TRUE(log.hasRedo());
    // C takes the place of B, which was undone and is now lost. The history is A, C, and the calls
    // below undo C, undo A and redo A.
    edit("C");
    EXPECT_FALSE(log.hasRedo());
    EXPECT_FALSE(log.redo());
    log.undo();
    log.undo();
    log.redo();
    EXPECT_EQ(replayed, "-B-C-A+A");
    EXPECT_EQ(log.getCurrentActionName(), "A");
}

TEST_F(UndoTest, InnerActionsJoinTheOuterOneAndStepsKeepTheirOrder) {
    int created = 0, committed = 0;
    log.listen<UndoRedo::EventCreateAction>(this, [&] { ++created; });
    // This event comes while the action is still open, so a listener can add a last step. The name
    // viewAfter sends that step behind all others. The others run in the order they were added, 1
    // before 2, even when undoing.
    log.listen<UndoRedo::EventBeforeCommitAction>(this, [&] {
        log.addUndoMethod(UndoRedo::viewAfter, [&] { replayed += "view"; });
    });
    log.listen<UndoRedo::EventCommitAction>(this, [&] { ++committed; });
    log.createAction("outer");
    edit("1");
    edit("2");
    log.commitAction();
    // Each createAction() is told, inner ones included, but only the outermost commit closes the
    // action and is told.
    EXPECT_EQ(created, 3);
    EXPECT_EQ(committed, 1);
    log.undo();
    EXPECT_EQ(replayed, "-1-2view");
    EXPECT_FALSE(log.hasUndo());
    // Undo steps leave their names in the action trail; the viewAfter step is kept out of it.
    std::string trail = actionQueueToString();
    EXPECT_NE(trail.find("UNDO_REDO:undo2"), std::string::npos);
    EXPECT_EQ(trail.find(UndoRedo::viewAfter), std::string::npos);
}

TEST_F(UndoTest, QuickRepeatsMergeOnlyWhenAsked) {
    using Mode = UndoRedo::MergeMode;
    struct Case {
        Mode mode;
        double pause;
        const char* undone;
    };
    // Two edits named M, then one undo. Unmerged, it takes back the second edit only. Merged with
    // ends, one undo step remains for both; with all, both steps run. After 900 ms it is too late
    // to merge, even with all.
    const Case cases[] = {
        {Mode::disable, 100, "-M"}, {Mode::ends, 100, "-M"}, {Mode::all, 100, "-M-M"}, {Mode::all, 900, "-M"}};
    for (const Case& c : cases) {
        // Without this the edit of one case could merge with the edits of the case before.
        log.clearHistory();
        replayed.clear();
        edit("M", c.mode);
        play(c.pause);
        edit("M", c.mode);
        log.undo();
        EXPECT_EQ(replayed, c.undone) << static_cast<int>(c.mode) << " after " << c.pause;
        EXPECT_EQ(log.hasUndo(), c.mode == Mode::disable || c.pause > 800);
    }
}

TEST_F(UndoTest, StepsNeedAnOpenAction) {
    edit("A");
    log.undo();
    EXPECT_THROW(log.addDoMethod("x", [] {}), std::logic_error);  // nor do they slip into what can be done again
    // A refused commit must leave the undone A in place, or the redo below would have nothing to
    // run.
    EXPECT_THROW(log.commitAction(), std::logic_error);
    log.redo();
    EXPECT_EQ(replayed, "-A+A");
}

TEST(ActionTrail, KeepsTheLastFifty) {
    // One more than the trail holds: step 1 falls out, along with whatever earlier tests left
    // there.
    for (int i = 1; i <= 51; ++i) pushAction("step " + std::to_string(i));
    pushAction("");
    std::string trail = actionQueueToString();
    // The heading takes 13 characters and "step 2" with its line break 7. The break is part of the
    // check because "step 20" begins the same way.
    EXPECT_EQ(trail.substr(0, 20), "ActionQueue:\nstep 2\n");
    EXPECT_TRUE(trail.ends_with("\nstep 51"));
}

// ---- Actions ----

TEST(ActionManager, TheLatestRequestWaits) {
    ActionManager manager;
    std::shared_ptr<Action> running;
    std::string done;
    manager.setNextAction("sys.async", asyncAction([&](std::shared_ptr<Action> self) { running = self; }));
    // The async action keeps running until over() is called, so both requests have to wait. There
    // is one waiting place: b pushes a out, and the size is 2, one running and one waiting.
    for (const char* name : {"a", "b"})
        manager.setNextAction(name, uninterruptableAction({.mainFunc = [&](Action& self) { done += self.name(); }}));
    EXPECT_EQ(manager.size(), 2);
    EXPECT_EQ(done, "");
    running->over();
    // The test's own pointer keeps the action alive after the manager let go of it. Ending it
    // again must not run b twice.
    running->over();
    EXPECT_EQ(done, "b");
    EXPECT_EQ(manager.size(), 0);
    EXPECT_THROW(manager.setNextAction("unknown"), std::logic_error);
}

TEST(ActionManager, ADelayOnlyListensToItsWord) {
    std::string done;
    auto delay = [&] {
        return delayAction({.time = 100, .onBefore = [&] { done += "("; }, .onAfter = [&] { done += ")"; }});
    };
    auto next = [&] { return interruptableAction({.mainFunc = [&](Action&) { done += "n"; }}); };
    ActionManager manager;
    manager.setNextAction("delay", delay());
    // A plain request lets the delay run out, so its closing bracket comes before the n.
    manager.setNextAction("next", next());
    play(200);
    EXPECT_EQ(done, "()n");
    manager.setNextAction("delay", delay());
    // With the word the delay listens to, it stops at once and skips onAfter: a bracket opens,
    // none closes, and n follows without any time passing.
    manager.setNextAction("next", next(), "stop_sys_delay");
    EXPECT_EQ(done, "()n(n");
    manager.setNextAction("delay", delay());
    // Clearing drops the running delay too, and its onAfter with it.
    manager.clearQueue();
    play(200);
    EXPECT_EQ(done, "()n(n(");
}

TEST(ActionManager, ARequestByNameBringsItsParameters) {
    std::string done;
    ActionManager manager;
    manager.setNextAction("sys.delay", "", DelayAction{.time = 50, .onAfter = [&] { done += "never"; }});
    auto say = [&](Action&) { done += "now"; };
    manager.setNextAction("sys.interruptable", "stop_sys_delay", QuickAction{.mainFunc = say});
    // Twice the delay's time, to show that its timer died with it.
    play(100);
    EXPECT_EQ(done, "now");
    manager.registerAction("sys.empty", [](const std::any&) { return emptyAction(); });
    manager.setNextAction("sys.empty");
    // The empty action does not end by itself but gives way to the next request at once, so the
    // second "now" needs no play().
    EXPECT_EQ(manager.size(), 1);
    manager.setNextAction("sys.uninterruptable", "", QuickAction{.mainFunc = say});
    EXPECT_EQ(done, "nownow");
}

TEST(ActionManager, AnActionMayEndTheManager) {
    auto manager = std::make_unique<ActionManager>();
    // The callback destroys the manager that is running it. After such a call the manager must not
    // touch its own members.
    manager->setNextAction("delay", delayAction({.time = 10, .onAfter = [&] { manager = nullptr; }}));
    play(50);
    EXPECT_EQ(manager, nullptr);
    manager = std::make_unique<ActionManager>();
    // Harder still: destroyFunc runs inside setNextAction(), so the object is gone before its own
    // method returns.
    manager->setNextAction("quick", interruptableAction({.destroyFunc = [&](Action&) { manager = nullptr; }}));
    EXPECT_EQ(manager, nullptr);
}

}  // namespace
