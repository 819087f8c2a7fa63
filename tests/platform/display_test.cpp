#include <gtest/gtest.h>

#include "platform/display/display.h"
#include "platform/display/shapes.h"
#include "platform/program/errors.h"

using namespace platform;

namespace {

struct Base : testing::Test {
    void TearDown() override { stage()->removeChildren(); }
};
using Display = Base;
using Events = Base;

TEST_F(Display, BoundsFollowEveryTransformAbove) {
    auto outer = stage()->add<Group>();
    auto inner = outer->add<Group>();
    auto beam = inner->add<Rect>(100, 20);
    beam->setPosition(10, 0);
    EXPECT_DOUBLE_EQ(outer->contentBounds().xMax, 60);
    inner->setRotation(90);
    outer->setScale(2, 2);
    outer->setPosition(5, 7);
    EXPECT_NEAR(beam->contentBounds().yMax, 7 + 120, 1e-9);
    EXPECT_NEAR(outer->contentWidth(), 40, 1e-9);
    EXPECT_NEAR(outer->width(), 20, 1e-9);
    Point there = beam->localToContent({50, 10});
    Point back = beam->contentToLocal(there);
    EXPECT_NEAR(back.x, 50, 1e-9);
    EXPECT_NEAR(back.y, 10, 1e-9);
}

TEST_F(Display, HiddenChildrenCountOnlyWhenTheyTakeTouches) {
    auto group = stage()->add<Group>();
    group->add<Rect>(10, 10);
    auto hidden = group->add<Rect>(50, 50);
    hidden->setVisible(false);
    EXPECT_DOUBLE_EQ(group->width(), 10);
    EXPECT_DOUBLE_EQ(hidden->contentWidth(), 50);
    hidden->setHitTestable(true);
    EXPECT_DOUBLE_EQ(group->width(), 50);
}

TEST_F(Display, MovingWithinAGroupPutsItBelowWhatStoodThere) {
    struct Case {
        int from, to;
        std::string order;
    };
    for (const Case& each : {Case{0, 3, "bcad"}, Case{3, 1, "adbc"}, Case{1, 4, "acdb"}, Case{2, 2, "abcd"},
                             Case{2, 3, "abcd"}, Case{0, 0, "abcd"}}) {
        auto group = make<Group>();
        for (const char* name : {"a", "b", "c", "d"}) group->add<Rect>(1, 1)->name = name;
        group->insert(each.to, group->child(each.from));
        std::string order;
        for (int i = 0; i < group->numChildren(); ++i) order += group->child(i)->name;
        EXPECT_EQ(order, each.order) << each.from << " to " << each.to;
    }
}

TEST_F(Display, RemovedObjectsAreInert) {
    auto group = stage()->add<Group>();
    auto child = group->add<Rect>(10, 10);
    int told = 0;
    child->listen<RemovalEvent>(&told, [&] {
        ++told;
        EXPECT_EQ(child->parent(), group.get());
    });
    group->removeSelf();
    group->removeSelf();
    EXPECT_EQ(told, 1);
    EXPECT_EQ(child->parent(), nullptr);
    child->setPosition(3, 4);
    child->scale(2, 2);
    child->toFront();
    group->insert(child);
    EXPECT_EQ(group->numChildren(), 0);
    EXPECT_TRUE(child->contentBounds().isEmpty);
}

TEST_F(Events, WhatIsRemovedOrDroppedHearsNothingMore) {
    struct Listener : Group {
        Listener(int& heard) {
            programEvents().listen<FrameEvent>(this, [&heard] { ++heard; });
        }
    };
    int heard = 0;
    FrameEvent frame;
    Ref<Group> removed = make<Listener>(heard);
    programEvents().dispatchToAll(frame);
    EXPECT_EQ(heard, 1);
    removed->removeSelf();
    make<Listener>(heard);  // and nobody keeps it
    programEvents().dispatchToAll(frame);
    EXPECT_EQ(heard, 1);
}

TEST_F(Events, ListenersMayDestroyAnythingWhileTheyRun) {
    struct Ping {};
    auto target = stage()->add<Group>();
    std::string calls;
    int a, b, c;
    target->listen<Ping>(&a, [&, kept = std::string(100, 'x')] {
        calls += "a";
        target->unlisten<Ping>(&a);
        target->unlisten<Ping>(&b);
        target->listen<Ping>(&c, [&] { calls += "c"; });
        calls += kept.substr(0, 1);
    });
    target->listen<Ping>(&b, [&] { calls += "b"; });
    Ping ping;
    target->dispatch(ping);
    EXPECT_EQ(calls, "ax");
    target->listen<Ping>(&c, [&] {
        calls += "C";
        target->removeSelf();
        target = nullptr;
    });
    Group* raw = target;
    raw->dispatch(ping);
    EXPECT_EQ(calls, "axC");
}

TEST_F(Events, AThrowingListenerEndsAlone) {
    struct Ping {};
    EventSource source;
    int reached = 0, before = reportedErrors(), a, b;
    source.listen<Ping>(&a, []() { throw std::runtime_error("broken on purpose"); });
    source.listen<Ping>(&b, [&] { ++reached; });
    UnhandledErrorEvent told;
    programEvents().listen<UnhandledErrorEvent>(&told, [&](UnhandledErrorEvent& event) { told = event; });
    Ping ping;
    source.dispatch(ping);
    programEvents().unlistenAll(&told);
    EXPECT_EQ(reached, 1);
    EXPECT_EQ(reportedErrors(), before + 1);
    EXPECT_EQ(told.errorMessage, "broken on purpose");
    EXPECT_EQ(told.stackTrace.rfind("\ntest_platform+0x", 0), 0u) << told.stackTrace;
}

}  // namespace
