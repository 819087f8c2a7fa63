/*
 * Checks timers, transitions and easings by ticking the loop by hand, with no waiting on a real
 * clock. Each tick moves time on by a sixtieth of a second, so the counts of ticks below stand for
 * fixed spans. Callbacks write to locals of the test, which is why repeating timers are cancelled
 * before it returns.
 */
#include <gtest/gtest.h>

#include "platform/display/shapes.h"
#include "platform/display/transition.h"
#include "platform/program/loop.h"
#include "platform/program/timer.h"

using namespace platform;

namespace {

void run(int count) {
    for (int i = 0; i < count; ++i) loop().tick();
}

TEST(Timers, FireAtMostOnceATickAndNeverAtOnce) {
    int once = 0, often = 0;
    startTimer(0, [&] { ++once; });
    TimerRef repeating = startTimer(10, [&] { ++often; }, -1);
    EXPECT_EQ(once, 0);
    run(1);
    EXPECT_EQ(once, 1);
    run(59);
    // A 10 ms period would fit 100 times into these 60 ticks, but a timer fires once a tick at the
    // most.
    EXPECT_EQ(often, 60);
    repeating->cancel();
    run(5);
    EXPECT_EQ(often, 60);
}

TEST(Timers, KeepTheirAveragePeriod) {
    int calls = 0;
    TimerRef timer = startTimer(50, [&] { ++calls; }, -1);
    run(600);
    // 600 ticks are 10 seconds, or 200 periods of 50 ms. As 50 ms is three ticks, rounding may
    // shift a call by one.
    EXPECT_NEAR(calls, 200, 1);
    timer->pause();
    // Pauses don't add up: the single resume below is enough.
    timer->pause();
    run(60);
    EXPECT_NEAR(calls, 200, 1);
    timer->resume();
    run(4);
    EXPECT_NEAR(calls, 201, 1);
    timer->cancel();
}

TEST(Timers, ATimerSetByATimerWaitsForTheNextTick) {
    std::string order;
    startTimer(1, [&] {
        order += "a";
        startTimer(0, [&] { order += "b"; });
    });
    run(1);
    EXPECT_EQ(order, "a");
    run(1);
    EXPECT_EQ(order, "ab");
}

TEST(Transitions, EndExactlyAndStayQuietAfterACancel) {
    auto rect = stage()->add<Rect>(10, 10);
    int completed = 0;
    TransitionOptions options;
    options.time = 100;
    options.easing = ease::outElastic;
    options.onComplete = [&] { ++completed; };
    transitionTo(rect, {{Field::x, 100}}, options);
    transitionTo(rect, {{Field::alpha, 0.5}}, options);
    run(7);
    EXPECT_EQ(completed, 2);
    // Compared without tolerance: the last step must land on the target itself, whatever the
    // easing returns.
    EXPECT_EQ(rect->x(), 100);
    transitionFrom(rect, {{Field::x, 0}}, options);
    EXPECT_EQ(rect->x(), 0);
    run(2);
    cancelTransitions(rect.get());
    double there = rect->x();
    run(20);
    EXPECT_EQ(rect->x(), there);
    transitionTo(rect, {{Field::x, 5}}, options);
    rect->removeSelf();
    run(20);
    // Neither the cancelled transition nor the one whose object was removed reports completion.
    EXPECT_EQ(completed, 2);
}

// What a track holds may be all that keeps an object, and that may take its own transitions along.
TEST(Transitions, AnObjectMayEndWithItsTransition) {
    struct Owner : Object {
        ~Owner() override {
            // Runs while the transitions are dropping a track, so both calls enter them again in
            // the middle of their own work.
            cancelTransitions(this);
            transitionTracks(nullptr, {});
        }
    };
    for (int i = 0; i < 5; ++i) {
        auto owner = make<Owner>();
        // The track's getter holds the last reference once the loop variable is gone. Times
        // alternate between 0 and 100 ms, to cover both an immediate end and a later one.
        transitionTracks(owner.get(), {{[owner] { return 0.0; }, [](double) {}, 1}}, {.time = i % 2 * 100.0});
    }
    run(10);
}

TEST(Transitions, EasingsBeginAndEndRight) {
    using namespace ease;
    for (Easing each : {linear, inQuad, outQuad, inOutQuad, inCubic, outCubic, inOutCubic, inQuart, outQuart, inOutQuart,
                        inSine, outSine, inOutSine, inExpo, outExpo, inOutExpo, inCirc, outCirc, inOutCirc, inBack, outBack,
                        inOutBack, inElastic, outElastic, outBounce}) {
        EXPECT_NEAR(each(0), 0, 1e-3);
        EXPECT_NEAR(each(1), 1, 1e-3);
    }
}

}  // namespace
