#include <gtest/gtest.h>

#include "fixture.h"
#include "lib/skeleton/bone_timelines.h"
#include "lib/skeleton/skeleton_timelines.h"
#include "lib/skeleton/slot_timelines.h"

using namespace lib::skeleton;

namespace {

std::shared_ptr<SkeletonData> oneBone() {
    return readSkeleton(R"({"bones":[{"name":"a","rotation":10,"scaleX":1.5}]})");
}

}  // namespace

TEST(SkeletonTimeline, RotationTakesTheShortWay) {
    Skeleton skeleton(oneBone());
    RotateTimeline timeline(2);
    timeline.target = 0;
    timeline.setFrame(0, 0, {350});
    timeline.setFrame(1, 1, {10});
    timeline.apply(skeleton, {.time = 0.5});
    EXPECT_NEAR(skeleton.bones[0].local.rotation, 10, 1e-9);

    const std::pair<double, double> wraps[] = {{180, -180}, {-180, -180}, {-190, 170}, {0, 0}, {725, 5}};
    for (auto [degrees, wrapped] : wraps) EXPECT_NEAR(wrapDegrees(degrees), wrapped, 1e-9);
}

TEST(SkeletonTimeline, ScaleIsAFactorAndKeepsItsSign) {
    Skeleton skeleton(oneBone());
    double& scale = skeleton.bones[0].local.scaleX;
    ScaleTimeline timeline(1);
    timeline.target = 0;
    timeline.setFrame(0, 0, {2, 1});
    timeline.apply(skeleton, {.time = 0});
    EXPECT_EQ(scale, 3);
    scale = -1;
    timeline.apply(skeleton, {.time = 0, .alpha = 0.5, .isFromSetup = false, .isMixingOut = true});
    EXPECT_EQ(scale, -2);
}

TEST(SkeletonTimeline, Curves) {
    TranslateTimeline timeline(4);
    timeline.setCurve(0, 0.25, 0.1, 0.25, 1);
    timeline.setStepped(1);
    timeline.setCurve(2, 1.0 / 3, 1.0 / 3, 2.0 / 3, 2.0 / 3);
    EXPECT_EQ(timeline.getCurvePercent(0, 0), 0);
    EXPECT_EQ(timeline.getCurvePercent(0, 1), 1);
    EXPECT_GT(timeline.getCurvePercent(0, 0.5), 0.8);
    EXPECT_EQ(timeline.getCurvePercent(1, 0.99), 0);
    for (double x : {0.1, 0.33, 0.5, 0.95}) EXPECT_NEAR(timeline.getCurvePercent(2, x), x, 1e-6);
    EXPECT_EQ(timeline.getCurveType(3), CurveType::linear);
}

TEST(SkeletonTimeline, EventsFireOnce) {
    EventTimeline timeline(2);
    for (int i = 0; i < 2; ++i) {
        auto event = std::make_shared<Event>();
        event->time = i == 0 ? 0.2 : 0.8;
        timeline.setFrame(i, event);
    }
    Skeleton skeleton(oneBone());
    struct Case {
        double last, time;
        std::vector<double> fired;
    };
    const Case cases[] = {{0.7, 0.9, {0.8}}, {0.9, 0.1, {}},    {0.7, 0.1, {0.8}}, {0.9, 0.3, {0.2}},
                          {0.2, 0.3, {}},    {-1, 0.2, {0.2}}, {0.7, 0.3, {0.8, 0.2}}};
    for (const Case& one : cases) {
        std::vector<const Event*> events;
        timeline.apply(skeleton, {.lastTime = one.last, .time = one.time, .events = &events});
        std::vector<double> times;
        for (const Event* event : events) times.push_back(event->time);
        EXPECT_EQ(times, one.fired) << one.last << " to " << one.time;
    }
}

TEST(SkeletonTimeline, EveryKindMovesItsProperty) {
    Skeleton skeleton(readSkeleton(everyKeyText()));
    auto all = skeleton.data->findAnimation("all");
    auto at = [&](double time) { all->apply(skeleton, false, {.time = time}); };

    at(0.5);
    EXPECT_NEAR(skeleton.findSlot("body")->color.r, 0.5, 1e-6);
    EXPECT_EQ(skeleton.findSlot("body")->attachment->name, "body-big");
    EXPECT_NEAR(skeleton.findSlot("hand")->darkColor->g, 0.5, 1e-6);
    EXPECT_NEAR(skeleton.findBone("body")->local.x, 1 + 6, 1e-9);
    EXPECT_NEAR(skeleton.findBone("body")->local.shearY, 3 + 10, 1e-9);
    EXPECT_NEAR(skeleton.findIkConstraint("grab")->values.mix, 0.5, 1e-9);
    EXPECT_EQ(skeleton.findIkConstraint("grab")->values.bendDirection, 1);
    EXPECT_NEAR(skeleton.findTransformConstraint("follow")->mixes.shear, 0.5, 1e-9);
    EXPECT_NEAR(skeleton.findPathConstraint("wag")->values.position, 5, 1e-9);
    EXPECT_NEAR(skeleton.findPathConstraint("wag")->values.spacing, 0.25, 1e-9);
    EXPECT_NEAR(skeleton.findPathConstraint("wag")->values.rotateMix, 0.5, 1e-9);
    EXPECT_EQ(skeleton.findSlot("hand")->deform, (std::vector<double>{0, 0, 22.5, 3, 20, 20, 0, 20}));
    EXPECT_EQ(skeleton.findSlot("cape")->deform, (std::vector<double>{0, 0, 0.5, 0.5, 0.5, 0.5, 0, 0}));
    EXPECT_EQ(skeleton.drawOrder[1]->data->name, "hand");

    at(1);
    EXPECT_EQ(skeleton.findSlot("body")->attachment, nullptr);
    EXPECT_EQ(skeleton.drawOrder[1]->data->name, "body");

    AnimationReverse reverse(*all);
    EXPECT_EQ(reverse.name, "all_reverse");
    reverse.apply(skeleton, false, {.time = 1});
    EXPECT_NEAR(skeleton.findBone("body")->local.x, 1 + 6, 1e-9) << "as at 0.5 of its 1.5 seconds";

    // Fading in from the pose without any deform.
    skeleton.findSlot("hand")->deform.clear();
    all->apply(skeleton, false, {.time = 1, .alpha = 0.5});
    EXPECT_EQ(skeleton.findSlot("hand")->deform[2], 22.5);
}
