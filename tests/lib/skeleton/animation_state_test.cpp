/*
 * Plays short animations on a skeleton of one bone and checks the bone's pose and the order in
 * which listeners are called. The fixture's listener writes each call into one log, which take()
 * hands over and empties, so a check sees what happened since the previous take(). Posing happens
 * in step(), while starts and interruptions may be told as soon as an animation is set.
 */
#include "lib/skeleton/animation_state_ext.h"

#include <gtest/gtest.h>

#include "fixture.h"
#include "lib/skeleton/skeleton_error.h"

using namespace lib::skeleton;

namespace {

// A bone with animations that move it along x or y: "left" to x = 10 and "right" to x = 20 in 1 s, "up" to y = 10 at once.
class SkeletonStateTest : public testing::Test {
protected:
    // Events of "left" lie at its start, middle and end, so the log shows how far it got. "turn"
    // has keys at time 0 only: its length is zero and it completes in its first step.
    std::shared_ptr<SkeletonData> data = readSkeleton(R"({"bones":[{"name":"a"}],"slots":[{"name":"s","bone":"a"}],
        "skins":[{"name":"default","attachments":{"s":{"open":{"width":1,"height":1}}}}],
        "events":{"start":{},"middle":{},"last":{}},
        "animations":{
            "left":{"bones":{"a":{"translate":[{"x":0},{"time":1,"x":10}]}},
                "events":[{"name":"start"},{"time":0.5,"name":"middle"},{"time":1,"name":"last"}]},
            "right":{"bones":{"a":{"translate":[{"x":20},{"time":1,"x":20}]}}},
            "turn":{"bones":{"a":{"rotate":[{"angle":90}]}},"slots":{"s":{"attachment":[{"name":"open"}]}}}}})");
    std::shared_ptr<MixData> mixes = std::make_shared<MixData>(data);
    Skeleton skeleton{data};
    AnimationStateExt state{mixes};
    std::string log;  // what the state told
    // References into the skeleton's bone, so this member must come after the skeleton. They hold
    // as long as the bones stay where they are in memory.
    double& x = skeleton.bones[0].local.x;
    double& rotation = skeleton.bones[0].local.rotation;

    SkeletonStateTest() {
        auto write = [this](const char* what) {
            return [this, what](TrackEntry& entry) { log += what + entry.animation->name + " "; };
        };
        // Filled by position, so the order has to match the fields of the listener. The fourth is
        // left empty and writes nothing.
        state.listener = {write("start:"), write("interrupt:"), write("end:"), nullptr, write("complete:"),
                          [this](TrackEntry&, const Event& event) { log += event.data->name + " "; }};
    }
    // Time moves first and the pose follows, so a test sees the pose of the new moment.
    void step(double seconds) {
        state.update(seconds);
        state.apply(skeleton);
    }
    std::string take() { return std::exchange(log, ""); }
};

}  // namespace

TEST_F(SkeletonStateTest, TellsEveryLoopAndEveryEventOnce) {
    state.setAnimation(0, "left", true);
    step(0);
    EXPECT_EQ(take(), "start:left start ");
    // Thirty steps of 0.1 s make three rounds. At each seam the old round's "last" and its
    // completion come before the "start" of the new one.
    for (int i = 0; i < 30; ++i) step(0.1);
    EXPECT_EQ(take(), "middle last complete:left start middle last complete:left start middle last complete:left start ");

    state.setAnimation(0, "left", false);
    // Without a loop the animation completes once, although three times its length passes. The old
    // entry is interrupted at once but ends only after the new one has been applied.
    for (int i = 0; i < 30; ++i) step(0.1);
    EXPECT_EQ(take(), "interrupt:left start:left start end:left middle last complete:left ");
    EXPECT_EQ(x, 10) << "holds its last frame";
    EXPECT_NE(state.getCurrent(0), nullptr);
}

TEST_F(SkeletonStateTest, HigherTracksWinAndLeaveTheirPose) {
    // Set out of order on purpose: the track number decides who wins, not the order of the calls.
    // At 0.5 s "left" alone would give x = 5.
    state.setAnimation(1, "right", true);
    state.setAnimation(0, "left", true);
    state.setAnimation(2, "turn", false);
    step(0.5);
    EXPECT_EQ(x, 20);
    EXPECT_EQ(rotation, 90);
    // Clearing a track leaves the bone as it is. x changes afterwards only because "left" still
    // plays on track 0.
    state.clearTrack(1);
    state.clearTrack(2);
    step(0);
    EXPECT_EQ(x, 5);
    EXPECT_EQ(rotation, 90) << "nothing moves it any more";
}

TEST_F(SkeletonStateTest, MixesOverTheTimeOfThePair) {
    mixes->setMix("turn", "right", 1);
    state.setAnimation(0, "turn", true);
    step(0.1);
    EXPECT_NE(skeleton.slots[0].attachment, nullptr);
    state.setAnimation(0, "right", true);
    // A quarter of the mix has passed: x is 20 * 0.25, as "turn" leaves it at 0, and the rotation
    // is 90 * 0.75.
    step(0.25);
    EXPECT_NEAR(x, 5, 1e-9) << "a quarter in";
    EXPECT_NEAR(rotation, 67.5, 1e-9) << "a quarter out";
    EXPECT_EQ(skeleton.slots[0].attachment, nullptr) << "attachments are not mixed";
    step(0.75);
    EXPECT_NEAR(x, 20, 1e-9);
    EXPECT_NEAR(rotation, 0, 1e-9);
    // "turn" is told to end only when the mix is over, long after its interruption.
    EXPECT_EQ(take(), "start:turn complete:turn interrupt:turn start:right complete:right end:turn ");

    // Both key x: one passes into the other without a dip towards the setup pose.
    mixes->setMix("right", "left", 1);
    state.setAnimation(0, "left", false);
    // By now "left" has itself played half a second and stands at 5.
    step(0.5);
    EXPECT_NEAR(x, (20 + 5) / 2.0, 1e-9);
}

TEST_F(SkeletonStateTest, EmptyAnimationFreesTheTrack) {
    state.setAnimation(0, "turn", true);
    step(0.1);
    // Fades to the setup pose within 0.2 s: 45 degrees half way, then 0, and the track is given
    // up.
    state.setEmptyAnimation(0, 0.2);
    step(0.1);
    EXPECT_NEAR(rotation, 45, 1e-9);
    step(0.1);
    EXPECT_NEAR(rotation, 0, 1e-9);
    EXPECT_TRUE(state.getTracks().empty());

    state.setAnimation(0, "turn", true);
    step(0.1);
    // Without a mix time the very next step must still bring the bone back before the track goes.
    state.setEmptyAnimation(0, 0);
    step(0.01);
    EXPECT_EQ(rotation, 0);
    EXPECT_TRUE(state.getTracks().empty());
}

TEST_F(SkeletonStateTest, QueuedEntriesStartWhenTheyAreDue) {
    // On an idle track the entry becomes current at once, hence its start in the log, but its own
    // time and events wait for the 0.5 s.
    state.addAnimation(0, "left", false, 0.5);
    state.addAnimation(0, "right", false, 0);
    step(0.4);
    EXPECT_EQ(take(), "start:left ");
    step(0.2);
    EXPECT_NEAR(x, 1, 1e-9) << "0.1 seconds after its delay";
    // 1.6 s in all, so "left" completes, having ended at 1.5. The queued entry takes over only in
    // the next step.
    step(1);
    EXPECT_EQ(take(), "start middle last complete:left ");
    step(0.1);
    EXPECT_EQ(x, 20);
    // Counted from 1.5 and not from the step that started it: 1.7 - 1.5.
    EXPECT_NEAR(state.getCurrent(0)->trackTime, 0.2, 1e-9);
    EXPECT_THROW(state.setAnimation(0, "dance", false), SkeletonError);
    EXPECT_EQ(state.getCurrent(0)->animation->name, "right") << "unchanged";
}

TEST_F(SkeletonStateTest, JumpSkipsWhatLiesBeyond) {
    int jumps = 0;
    TrackListener listener;
    listener.onEvent = [&](TrackEntry& entry, const Event& event) {
        // Only the middles are counted, as the name is compared first. The first two send the
        // entry back and the third lets it finish. The event at 0 is not told again after a jump.
        if (event.data->name == "middle" && ++jumps < 3) state.jump(entry, 0);
    };
    state.setAnimation(0, "left", false, listener);
    for (int i = 0; i < 20; ++i) step(0.6);  // each step passes more than the middle
    EXPECT_EQ(take(), "start:left start middle middle middle last complete:left ");
}

// Listeners may do anything to the state that calls them.
TEST_F(SkeletonStateTest, ListenersMayPlayAndClear) {
    TrackListener again;
    // Runs while the state is working through its tracks, and removes them all, the caller's own
    // included. "turn" is started without this listener: it completes at once and would begin all
    // this again.
    again.onComplete = [&](TrackEntry&) {
        state.clearTracks();
        state.setAnimation(0, "turn", false);
        state.setAnimation(3, "right", true);
    };
    state.setAnimation(0, "left", false, again);
    state.setAnimation(1, "left", true);
    for (int i = 0; i < 12; ++i) step(0.1);
    EXPECT_EQ(state.getTracks().size(), 2u);
    EXPECT_EQ(state.getCurrent(0)->animation->name, "turn");
    EXPECT_EQ(x, 20);
}

TEST_F(SkeletonStateTest, PlaysBackwards) {
    state.setAnimationReverseByName(0, "left", true);
    // A quarter played backwards is the moment 0.75 of the original. Its final event lies at time
    // 0 now and is told first.
    step(0.25);
    EXPECT_NEAR(x, 7.5, 1e-9);
    EXPECT_EQ(take(), "start:left_reverse last ");
    step(0.5);
    EXPECT_NEAR(x, 2.5, 1e-9);
    EXPECT_EQ(take(), "middle ");
    step(0.5);
    EXPECT_NEAR(x, 7.5, 1e-9) << "the next round";
    EXPECT_EQ(take(), "start complete:left_reverse last ");

    state.setAnimationReverseByName(0, "left", false);
    // Without a loop it comes to rest on the first frame of the original, x = 0.
    for (int i = 0; i < 25; ++i) step(0.1);
    EXPECT_NEAR(x, 0, 1e-9);
    EXPECT_EQ(take(), "interrupt:left_reverse start:left_reverse last end:left_reverse middle start complete:left_reverse ");
    EXPECT_THROW(state.addAnimationReverseByName(0, "nobody", true, 0), SkeletonError);
}

TEST_F(SkeletonStateTest, AnInsertedAnimationComesBeforeWhatIsQueued) {
    mixes->setMix("left", "right", 0.3);
    state.setAnimation(0, "turn", false);
    const TrackEntryRef queued = state.addAnimation(0, "right", false, 5);
    step(0.1);
    const TrackEntryRef inserted = state.insertAnimationByName(0, "left", false);
    EXPECT_EQ(inserted, state.getCurrent(0));
    // The wait of 5 is replaced: "left" lasts 1 s and the mix into "right" 0.3, so the queued
    // entry starts at 1 - 0.3.
    EXPECT_NEAR(queued->delay, 0.7, 1e-9);
    for (int i = 0; i < 12; ++i) step(0.1);
    EXPECT_EQ(state.getCurrent(0), queued);

    take();
    // Unlike setAnimation(), this ends the old entry at once and without an interruption. The
    // given function is called before the state's own listener.
    state.setAnimationByName2(0, "turn", false, [this](TrackEntry&) { log += "now "; });
    EXPECT_EQ(take(), "end:right now start:turn ");
}

TEST_F(SkeletonStateTest, AnimationsAreMadeOfFramesOfOthers) {
    // Each entry has a frame number, the source with the number of its key, and an offset. A
    // source that does not exist is passed over.
    const std::vector<PickedFrame> frames{
        {0, "left-2", {2, 0}}, {10, "nobody-1"}, {15, "turn"}, {30, "right-2", {2, 5}}};
    const auto made = generateAnimation(*data, "mix", frames, {.flipX = true});
    EXPECT_EQ(data->findAnimation("mix"), made);
    // Frame 30 falls at 0.999 s, which is 0.0333 s a frame, so "turn" at frame 15 rules when the
    // state reaches 0.6.
    EXPECT_NEAR(made->duration, 0.999, 1e-9);
    state.setAnimation(0, "mix", false);
    step(0);
    // The second key of "left" has x = 10; with the offset it is 12, and flipX changes the sign.
    // The last frame gives -(20 + 2) in the same way, while its y stays 5.
    EXPECT_NEAR(x, -12, 1e-9);
    step(0.6);
    EXPECT_EQ(rotation, 90);
    EXPECT_NE(skeleton.slots[0].attachment, nullptr);
    step(0.5);
    EXPECT_NEAR(x, -22, 1e-9);
    EXPECT_NEAR(skeleton.bones[0].local.y, 5, 1e-9);

    const auto limbs = readSkeleton(R"({"bones":[{"name":"a"},{"name":"eye","parent":"a"}],"skins":[],
        "animations":{"look":{"bones":{"eye":{"translate":[{"x":10},{"time":1,"x":3}]}}}}})");
    // The first key, x = 10, lies beyond both radii and is drawn in to 5; the second, x = 3, lies
    // within them and stays.
    const auto looking = generateAnimation(*limbs, "near", {{0, "look-1"}, {30, "look-2"}},
                                           {.boneIdx = 1, .radius = {4, 6}});
    Skeleton eye(limbs);
    for (const auto& [time, place] : {std::pair{0.0, 5.0}, {1.0, 3.0}}) {
        looking->apply(eye, false, {.time = time});
        EXPECT_NEAR(eye.bones[1].local.x, place, 1e-9);
    }
}
