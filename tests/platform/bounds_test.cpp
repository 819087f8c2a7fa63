#include <gtest/gtest.h>

#include "platform/display/shapes.h"

using namespace platform;

// What was measured once must not outlive a change anywhere above or below.
TEST(Bounds, FollowChangesAtAnyDepth) {
    auto outer = make<Group>();
    auto middle = outer->add<Group>();
    auto inner = middle->add<Group>();
    auto box = inner->add<Rect>(10, 10);
    EXPECT_EQ(outer->width(), 10);
    box->setSize(30, 10);
    EXPECT_EQ(outer->width(), 30);
    box->setXScale(2);
    EXPECT_EQ(outer->width(), 60);
    EXPECT_EQ(outer->contentWidth(), 60);
    EXPECT_EQ(box->contentBounds().xMax, 30);

    outer->setScale(2, 2);
    middle->setX(5);
    EXPECT_EQ(box->contentBounds().xMax, 70);
    EXPECT_EQ(outer->contentBounds().xMax, 70);
    EXPECT_EQ(box->localToContent({15, 0}).x, 70);

    auto elsewhere = make<Group>();
    elsewhere->setX(100);
    elsewhere->insert(inner);
    EXPECT_EQ(box->contentBounds().xMax, 130);
    EXPECT_TRUE(outer->contentBounds().isEmpty);
}
