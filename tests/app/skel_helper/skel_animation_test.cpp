#include "app/lib/skel_helper/skel_animation.h"

#include <gtest/gtest.h>

#include <fstream>

#include "app/lib/skel_helper/playlist.h"
#include "app/lib/skel_helper/skel_config.h"
#include "lib/skeleton/skeleton_error.h"
#include "platform/program/errors.h"
#include "platform/program/loop.h"
#include "support/test_folders.h"

using namespace app;
using platform::Ref;

namespace {

const char* figure = R"({"bones":[{"name":"root"},{"name":"head","parent":"root","y":10}],
    "slots":[{"name":"box","bone":"root","attachment":"box"}],
    "skins":[{"name":"default","attachments":{"box":{"box":{"type":"boundingbox","vertexCount":0,"vertices":[]}}}}],
    "events":{"start":{},"beat":{},"goto_start,2":{},"goto_nowhere":{},"audio_a|b":{},"audio_none":{},
        "audio-loop_wind":{},"audio-stop_wind":{},"animate_walk,3,loop":{},"stop_3":{},"stop_3,time=500":{},
        "playlist_walk=2;delay=0.5;wave":{}},
    "animations":{
        "walk":{"bones":{"head":{"translate":[{"x":0},{"time":1,"x":60}]}},"events":[{"time":0.5,"name":"beat"}]},
        "wave":{"bones":{"head":{"rotate":[{},{"time":0.25,"angle":9}]}}},
        "dance":{"events":[{"time":0.1,"name":"beat"},{"time":0.2,"name":"start"},{"time":0.3,"name":"beat"},
            {"time":0.4,"name":"goto_start,2"},{"time":0.41,"name":"beat"},{"time":0.6,"name":"start"}]},
        "lost":{"events":[{"name":"goto_nowhere"}]},
        "sing":{"events":[{"name":"audio_a|b"},{"name":"audio_none"},{"name":"audio-loop_wind"},
            {"time":0.5,"name":"audio-stop_wind"}]},
        "lead":{"events":[{"name":"animate_walk,3,loop"},{"time":0.5,"name":"stop_3,time=500"},
            {"time":1.2,"name":"beat"}]},
        "list":{"events":[{"time":0.1,"name":"playlist_walk=2;delay=0.5;wave"},{"time":5,"name":"beat"}]}}})";

class SkelAnimationTest : public testing::Test {
protected:
    TestFolders folders;
    Ref<SkelAnimation> node;

    void SetUp() override {
        write("figure", figure);
        node = SkelAnimation::create("figure");
        platform::stage()->insert(node);
        platform::loop().tick();  // the first frame only looks at the clock
    }
    void TearDown() override {
        node = nullptr;
        platform::stage()->removeChildren();
        skelServices = {};
    }
    void write(const std::string& name, const std::string& text) {
        auto place = folders.root / "resource/assets/skel/shape" / name / "export";
        std::filesystem::create_directories(place);
        std::ofstream(place / "skeleton.json") << text;
    }
    void seconds(double time) {
        for (int left = static_cast<int>(time * 60 + 0.5); left > 0; --left) platform::loop().tick();
    }
    double headX() { return node->findBone("head")->local.x; }
};

}  // namespace

TEST_F(SkelAnimationTest, KeepsTimeThroughPauses) {
    node->play(0, "walk", {.loop = false});
    EXPECT_EQ(headX(), 0);
    platform::loop().tick();
    EXPECT_NEAR(headX(), 1, 1e-6) << "one frame";
    node->pause();
    seconds(2);
    node->resume();
    platform::loop().tick();
    EXPECT_NEAR(headX(), 2, 1e-6) << "no jump after a pause";
    node->stopUpdate();
    seconds(0.5);
    node->startUpdate();
    node->startUpdate();
    platform::loop().tick();
    EXPECT_NEAR(headX(), 33, 1e-6) << "a stop is made up for";
}

TEST_F(SkelAnimationTest, CompletesEveryLoopAndMayRemoveItself) {
    int loops = 0;
    node->play(0, "wave", {.loop = true, .onComplete = [&](auto&) { ++loops; }});
    seconds(1.01);
    EXPECT_EQ(loops, 4);
    platform::Weak<SkelAnimation> shown(node);
    node->play(1, "walk", {.onComplete = [this](auto&) { std::exchange(node, nullptr)->removeSelf(); }});
    seconds(3);
    EXPECT_EQ(loops, 8);
    EXPECT_FALSE(shown);
}

TEST_F(SkelAnimationTest, SharesWhatWasReadWhileItIsInUse) {
    write("figure", "broken");
    auto second = SkelAnimation::create("figure");
    EXPECT_EQ(second->skeletonData, node->skeletonData);
    SkelOptions half{.skelScale = 0.5};
    EXPECT_THROW(SkelAnimation::create("figure", half), lib::skeleton::SkeletonError) << "another scale is read anew";
    EXPECT_THROW(SkelAnimation::create("nobody"), lib::skeleton::SkeletonError);
    EXPECT_EQ(second->getRelativeJsonFilename(), "figure");
}

TEST_F(SkelAnimationTest, JumpsPlayTheStretchAgain) {
    std::string told;
    node->play(0, "dance", {.onEvent = [&](auto&, const auto& event) { told += event.data->name + " "; }});
    seconds(2);
    EXPECT_EQ(told, "beat start beat goto_start,2 beat goto_start,1 beat gotoComplete_start beat start ");

    int errors = platform::reportedErrors();
    node->play(0, "lost", {});
    platform::loop().tick();
    EXPECT_EQ(platform::reportedErrors(), errors + 1) << "a tag that does not exist";
    EXPECT_THROW(node->play(0, "fly"), lib::skeleton::SkeletonError);
}

TEST_F(SkelAnimationTest, EventsPlaySounds) {
    std::string told;
    skelServices.findSound = [](const std::string& id) { return id != "none"; };
    skelServices.playSound = [&](const std::string& id, int loops) { told += id + std::to_string(loops) + " "; };
    skelServices.stopSound = [&](const std::string& id) { told += "stop " + id; };
    node->play(0, "sing", {});
    seconds(1);
    EXPECT_TRUE(told == "a0 wind-1 stop wind" || told == "b0 wind-1 stop wind") << told;
    told.clear();
    node->play(0, "sing");
    seconds(1);
    EXPECT_EQ(told, "") << "without options events do nothing";
}

TEST_F(SkelAnimationTest, EventsStartAndStopTracks) {
    node->play(0, "lead", {});
    seconds(0.2);
    EXPECT_EQ(node->getCurrentName(3), "walk");
    EXPECT_TRUE(node->getCurrent(3)->loop);
    seconds(0.6);
    EXPECT_NE(node->getCurrent(3), nullptr) << "fading out";
    seconds(0.4);
    EXPECT_EQ(node->getCurrent(3), nullptr);
}

TEST_F(SkelAnimationTest, PlaylistsTakeOverTheirTrack) {
    std::string told;
    node->addSkelEventListener(&lib::skeleton::TrackListener::onStart,
                               lib::skeleton::TrackListener::Listener([&](auto& entry) {
                                   if (!entry.isEmptyAnimation()) told += entry.animation->name + " ";
                               }));
    node->play(2, "list", {});
    seconds(2.3);
    EXPECT_EQ(told, "list walk walk ");
    EXPECT_EQ(node->getCurrentName(2), "walk") << "it holds its end through the pause";
    seconds(1.5);
    EXPECT_EQ(told, "list walk walk wave walk ");
}

TEST(SkelPlaylist, ReadsItsText) {
    auto told = [](const std::string& text) {
        std::string items;
        for (const auto& item : Playlist::decode(text).items)
            items += item.animation.empty() ? "(" + std::to_string(item.seconds).substr(0, 3) + ")"
                                            : item.animation + (item.loop ? "* " : " ");
        return items;
    };
    const std::pair<const char*, const char*> cases[] = {
        {"idle=2;delay=1.5;blink;wave=0", "idle idle (1.5)blink wave* "},
        {";;walk=0;run;", "walk* run "},
        {"walk=0.5", ""},
        {"walk=x", "walk "},
        {"", ""}};
    for (auto [text, items] : cases) EXPECT_EQ(told(text), items) << text;
    for (int i = 0; i < 50; ++i) {
        auto jumps = Playlist::decode("jump=r_3");
        EXPECT_TRUE(jumps.isRandom && !jumps.items.empty() && jumps.items.size() <= 3);
        EXPECT_EQ(Playlist::decode("jump=r_0").items.size(), 1u);
    }
}
