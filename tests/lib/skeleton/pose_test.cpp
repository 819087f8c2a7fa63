/*
 * Reads small skeletons from JSON text, changes local or constraint values and checks where the
 * bones end up. World positions and axes are results of updateWorldTransform(), so it has to run
 * after each change and before each check. The last tests use a fuller skeleton to check which
 * bones and constraints take part and what skins and slots show.
 */
#include <gtest/gtest.h>

#include <random>

#include "fixture.h"
#include "lib/skeleton/skeleton_error.h"

using namespace lib::skeleton;

namespace {

// Coordinates go through sines, roots and inverted matrices, so they are compared with a
// tolerance. The text tells which case of a loop failed.
void expectNear(Point found, Point wanted, const std::string& what = "") {
    EXPECT_NEAR(found.x, wanted.x, 1e-6) << what;
    EXPECT_NEAR(found.y, wanted.y, 1e-6) << what;
}

// A bone lies along its own x axis, so its tip is its length away on that axis.
Point tipOf(const Bone& bone) { return bone.localToWorld({bone.data->length, 0}); }

}  // namespace

TEST(SkeletonPose, TransformModesTakeOverWhatTheyShould) {
    // The axes are those of the child in the world. The parent's x axis is turned to 0, 2 and its
    // y axis to -1, 0 times -3, which is 3, 0; "normal" takes both. "noScale" keeps these
    // directions at length 1, and without the reflection the y axis points to -1, 0.
    struct Case {
        const char* mode;
        Point xAxis, yAxis;
    };
    // Beneath a parent that is turned by 90 degrees, 2 by 3 in size and mirrored.
    const Case cases[] = {
        {"normal", {0, 2}, {3, 0}},
        {"onlyTranslation", {1, 0}, {0, 1}},
        {"noRotationOrReflection", {3, 0}, {0, 2}},
        {"noScale", {0, 1}, {1, 0}},
        {"noScaleOrReflection", {0, 1}, {-1, 0}},
    };
    for (const Case& one : cases) {
        Skeleton skeleton(readSkeleton(R"({"bones":[{"name":"up","rotation":90,"scaleX":2,"scaleY":-3},
            {"name":"child","parent":"up","x":5,"transform":")" +
                                       std::string(one.mode) + R"("}]})"));
        // Mirroring the whole skeleton may change nothing but the sign of each y.
        for (double flip : {1, -1}) {
            skeleton.scaleY = flip;
            skeleton.updateWorldTransform();
            const Bone& child = skeleton.bones[1];
            // The mode affects only the axes. The place always follows the parent: 5 along an axis
            // of length 2 that points up gives 0, 10.
            expectNear(child.worldPosition(), {0, 10 * flip}, one.mode);
            expectNear(child.matrix().xAxis(), {one.xAxis.x, one.xAxis.y * flip}, one.mode);
            expectNear(child.matrix().yAxis(), {one.yAxis.x, one.yAxis.y * flip}, one.mode);
        }
    }
}

// Whatever the scales and the pose: a limb that can reach its target touches it.
TEST(SkeletonPose, IkReachesItsTarget) {
    Skeleton skeleton(readSkeleton(R"({"bones":[{"name":"root"},{"name":"arm","parent":"root","length":30},
        {"name":"hand","parent":"arm","x":30,"length":25},{"name":"aim","parent":"root"}],
        "ik":[{"name":"grab","bones":["arm","hand"],"target":"aim"}]})"));
    // A fixed seed, so that a failing round comes back when the test is run again.
    std::mt19937 random(3);
    auto any = [&](double from, double to) { return std::uniform_real_distribution<double>(from, to)(random); };
    for (int i = 0; i < 500; ++i) {
        // The switches depend on i modulo 2, 3, 5 and 7, which have no common factor, so every
        // combination comes up within 210 rounds. Odd rounds scale the arm unevenly and then keep
        // the hand on the arm's axis, with y = 0.
        bool isEven = i % 2 == 0;
        double size = any(0.5, 2), sign = i % 3 ? 1 : -1;
        skeleton.scaleY = i % 5 ? -1 : 1;
        skeleton.bones[0].local.rotation = any(-180, 180);
        skeleton.bones[1].local = {any(-9, 9), any(-9, 9), any(-180, 180), size * sign, isEven ? size : size * 1.3};
        skeleton.bones[2].local = {30, isEven ? any(-5, 5) : 0, any(-180, 180), any(0.9, 1.1)};
        skeleton.ikConstraints[0].values.bendDirection = i % 7 < 3 ? 1 : -1;
        // A place that the limb can reach: 20 to 40 of its units away.
        Point way = turned({any(20, 40) * size, 0}, any(-180, 180));
        // The arm and its target have the same parent, so the way can simply be added to the arm's
        // place.
        skeleton.bones[3].local = {skeleton.bones[1].local.x + way.x, skeleton.bones[1].local.y + way.y};
        skeleton.updateWorldTransform();
        expectNear(tipOf(skeleton.bones[2]), skeleton.bones[3].worldPosition(), "round " + std::to_string(i));
    }

    // Too far away: straight towards it; with stretching it is reached all the same.
    skeleton.setToSetupPose();
    // The last round, 499, left the skeleton mirrored.
    skeleton.scaleY = 1;
    skeleton.bones[3].local.x = 110;
    skeleton.updateWorldTransform();
    // 30 + 25 is all the limb has. The target is twice as far, so stretching has to double it.
    expectNear(tipOf(skeleton.bones[2]), {55, 0});
    skeleton.ikConstraints[0].values.stretch = true;
    skeleton.updateWorldTransform();
    expectNear(tipOf(skeleton.bones[2]), {110, 0});
}

TEST(SkeletonPose, AppliedTransformFollowsWhatConstraintsDid) {
    Skeleton skeleton(readSkeleton(R"({"bones":[{"name":"up","rotation":30,"scaleX":2},{"name":"low","parent":"up"}]})"));
    skeleton.scaleY = -1;
    skeleton.updateWorldTransform();
    Bone& low = skeleton.bones[1];
    // Matrices with determinants of both signs, so turned and mirrored axes are covered beneath a
    // parent that is itself turned and stretched.
    for (Linear wanted : {Linear{1, 2, 3, 4}, Linear{-1, 0.5, 0, 2}, Linear{0, -3, 1, 1}}) {
        low.setMatrix(wanted);
        low.worldX = 7;
        // Says that the applied values no longer fit the world matrix, which was set directly.
        // They are worked out from the matrix, and computing the world again from them must give
        // the same axes and place.
        low.isAppliedValid = false;
        low.updateAppliedTransform();
        low.updateWorldTransform(low.applied);
        expectNear(low.matrix().xAxis(), wanted.xAxis());
        expectNear(low.matrix().yAxis(), wanted.yAxis());
        expectNear(low.worldPosition(), {7, 0});
    }
}

TEST(SkeletonPose, TransformConstraintTakesOverOrAdds) {
    auto shadow = [](const std::string& kind) {
        Skeleton skeleton(readSkeleton(R"({"bones":[{"name":"a","x":10,"rotation":40,"scaleX":2},
            {"name":"b","x":4,"rotation":10}],"transform":[{"name":"t","bones":["b"],"target":"a","rotation":5,
            "rotateMix":0.5,"translateMix":0.5,"scaleMix":1,"shearMix":0)" + kind + "}]}"));
        skeleton.updateWorldTransform();
        Bone& bone = skeleton.bones[1];
        // The constraint may have changed the world matrix alone, so the applied values are
        // brought up to date before they are read.
        bone.updateAppliedTransform();
        return bone.applied;
    };
    // Neither bone has a parent, so local and world values are the same and both ways must agree.
    for (const char* local : {"", R"(,"local":true)"}) {
        BonePose copied = shadow(local);
        // Copying goes half way to the target: the rotation is 10 + 35 * 0.5 = 27.5 and x is 4 +
        // (10 - 4) * 0.5 = 7.
        EXPECT_NEAR(copied.rotation, 10 + (40 + 5 - 10) * 0.5, 1e-9) << local;
        EXPECT_NEAR(copied.x, 7, 1e-9) << local;
        EXPECT_NEAR(copied.scaleX, 2, 1e-9) << local;
        BonePose added = shadow(std::string(local) + R"(,"relative":true)");
        // Adding puts half of the target's values on top: 10 + 45 * 0.5 = 32.5, and x is 4 + 10 *
        // 0.5 = 9.
        EXPECT_NEAR(added.rotation, 10 + (40 + 5) * 0.5, 1e-9) << local;
        EXPECT_NEAR(added.x, 9, 1e-9) << local;
        EXPECT_NEAR(added.scaleX, 2, 1e-9) << local;
    }
}

TEST(SkeletonPose, PathConstraintStringsBonesAlongThePath) {
    // A straight path from 0, 0 to 90, 0, then up to 90, 90.
    Skeleton skeleton(readSkeleton(R"({"bones":[{"name":"root"},{"name":"a","parent":"root","length":30},
        {"name":"b","parent":"a","length":30,"x":30}],"slots":[{"name":"s","bone":"root","attachment":"p"}],
        "path":[{"name":"c","bones":["a","b"],"target":"s","position":0.5}],
        "skins":[{"name":"default","attachments":{"s":{"p":{"type":"path","vertexCount":9,"lengths":[90,180,180],
        "vertices":[0,0, 0,0, 30,0, 60,0, 90,0, 90,30, 90,60, 90,90, 90,90]}}}}]})"));
    PathConstraint& constraint = skeleton.pathConstraints[0];
    skeleton.updateWorldTransform();
    // The position is a share of the length: half of 180 is 90, just at the corner.
    expectNear(skeleton.bones[1].worldPosition(), {90, 0});
    expectNear(skeleton.bones[2].worldPosition(), {90, 30}, "a bone's length further");
    expectNear(skeleton.bones[2].matrix().xAxis(), {0, 1}, "along the path");

    constraint.values.position = 1;
    skeleton.updateWorldTransform();
    // The first bone sits on the end at 90, 90 and the second one 30 beyond it.
    expectNear(skeleton.bones[2].worldPosition(), {90, 120}, "an open path goes straight on");

    constraint.values.translateMix = 0.5;
    constraint.values.position = 0;
    skeleton.bones[1].local.y = 10;
    skeleton.updateWorldTransform();
    // The path wants 0, 0 and the bone stands at 0, 10; a mix of 0.5 leaves it between them.
    expectNear(skeleton.bones[1].worldPosition(), {0, 5});
}

TEST(SkeletonPose, UpdatesInTheOrderOfDependence) {
    Skeleton skeleton(readSkeleton(everyKeyText()));
    // A bone that only a skin wants, with its constraints, comes to life with that skin.
    EXPECT_FALSE(skeleton.findBone("hat")->isActive);
    EXPECT_FALSE(skeleton.findIkConstraint("look")->isActive);
    // Choosing a skin settles at once what is active, without an update in between.
    skeleton.setSkin("party");
    EXPECT_TRUE(skeleton.findBone("hat")->isActive);
    EXPECT_TRUE(skeleton.findIkConstraint("look")->isActive);
    EXPECT_THROW(skeleton.setSkin("none"), SkeletonError);

    // The hand is posed by its constraint alone.
    EXPECT_EQ(skeleton.getUpdateCacheReset().front(), skeleton.findBone("hand"));

    // Of two constraints with the same order only the first one is updated.
    Skeleton doubled(readSkeleton(R"({"bones":[{"name":"a"},{"name":"b"},{"name":"c"}],
        "transform":[{"name":"t","bones":["a"],"target":"b"}],
        "ik":[{"name":"i","bones":["a"],"target":"c"},{"name":"j","bones":["b"],"target":"c"}]})"));
    // Three bones and a single constraint, since none of the constraints here is given an order of
    // its own.
    EXPECT_EQ(doubled.getUpdateCache().size(), 4u);
}

TEST(SkeletonPose, SkinsAndAttachments) {
    Skeleton skeleton(readSkeleton(everyKeyText()));
    Slot& body = *skeleton.findSlot("body");
    const Attachment* plain = body.attachment;
    skeleton.setSkin("party");
    // Both skins have something under the name that is shown, so the slot changes over by itself.
    EXPECT_NE(body.attachment, plain);
    // The cast checks nothing and holds only while the party skin has a region in this slot.
    EXPECT_EQ(static_cast<const RegionAttachment*>(body.attachment)->width, 20);
    skeleton.setAttachment("body", "");
    EXPECT_EQ(body.attachment, nullptr);
    EXPECT_THROW(skeleton.setAttachment("body", "beard"), SkeletonError);
    skeleton.setToSetupPose();
    EXPECT_NE(body.attachment, nullptr);

    for (Slot& slot : skeleton.slots) slot.setAttachment(nullptr);
    // With all slots emptied there is nothing to measure, and the size comes out negative instead
    // of 0. Whoever uses the bounds has to expect that.
    EXPECT_EQ(skeleton.getBounds().size.x, -199999998);
}
