#include "app/lib/audio_player.h"
#include "app/model/sound_manager.h"
#include "app/setting/sound_list.h"
#include "lib/system/app_config.h"
#include "lib/system/timer_manager.h"
#include "platform/files/files.h"
#include "support/finger.h"
#include "support/folders.h"

using namespace app;
namespace audio = platform::audio;

namespace {

class Sounds : public testing::Test {
protected:
    Sounds() {
        platform::files::setFolder(platform::Folder::resource, resourceFolder);
        audio::start(audio::Device::silent);
        soundLoader().dynamicLoadSounds("build");
    }
    ~Sounds() override {
        soundLoader().stopAll();
        soundLoader().removeDynamicSounds("build");
        ticks(2);
        audio::end();
    }
    static void pass(double ms) { ticks(static_cast<int>(ms / platform::tickMs + 0.5)); }
    static bool isMusic(const std::string& id) {
        return soundLoader().findChannelWithTheSameName(id) == std::vector<int>{1} && audio::isActive(1);
    }

    SoundManager scene;
    lib::TimerManager timers;
};

TEST_F(Sounds, EverySoundOfTheListHasItsFile) {
    for (const char* id :
         {"build_1pianoc", "build_7pianob", "build_n5", "build_theme_08", "build_theme_12", "build_delete"})
        EXPECT_TRUE(soundLoader().findSound(id)) << id;
    for (const char* id : {"back", "bg", "touch", "paging", "win_ribbon", "count_down"})
        EXPECT_TRUE(soundLoader().play(id)->isPlaying()) << id;
    EXPECT_EQ(soundLoader().play("gallery_camera"), nullptr) << "its group is not loaded";
    EXPECT_THROW(soundLoader().play("nobody"), std::runtime_error);
}

TEST_F(Sounds, QuickTapsSoundTogether) {
    auto first = soundLoader().play("touch"), second = soundLoader().play("touch");
    EXPECT_GE(first->channel(), 4);
    EXPECT_GT(second->channel(), first->channel());
    EXPECT_EQ(first->initVolume(), 0.5);
    EXPECT_EQ(soundLoader().playIfNotPlaying("touch"), nullptr);
    soundLoader().stop("touch");
    auto next = soundLoader().play("paging");
    first->stop();  // its channel belongs to somebody else now
    EXPECT_TRUE(next->isPlaying());
}

TEST_F(Sounds, AGroupPausesAndGoesTogether) {
    auto eat = soundLoader().play("build_monster_eat"), gone = soundLoader().play("build_delete");
    soundLoader().pauseDynamicSounds("build");
    EXPECT_TRUE(audio::isPaused(eat->channel()) && audio::isPaused(gone->channel()));
    soundLoader().resumeDynamicSounds("build");
    EXPECT_FALSE(audio::isPaused(eat->channel()) || audio::isPaused(gone->channel()));
    soundLoader().removeDynamicSounds("build");
    EXPECT_FALSE(eat->isPlaying() || gone->isPlaying());
    EXPECT_FALSE(soundLoader().findSound("build_monster_eat"));
    EXPECT_TRUE(soundLoader().findSound("build_delete")) << "the gallery plays the same file";
}

TEST_F(Sounds, TheMusicGoesOnFromScreenToScreen) {
    scene.startCommonBg();
    EXPECT_TRUE(isMusic("bg"));
    pass(2100);
    scene.fadeCommonBg();  // the bench opens
    scene.changeToDefaultCommonBg(timers);
    pass(600);
    EXPECT_TRUE(isMusic("build_default"));
    EXPECT_NEAR(audio::volume(1), 0.5, 0.01);
    SoundManager home;
    home.startCommonBg();
    pass(250);
    EXPECT_GT(audio::volume(1), 0.6);
    pass(300);
    EXPECT_NEAR(audio::volume(1), 1, 0.01);

    home.stopCommonBg(500);
    lib::appConfig().musicState = false;
    pass(550);
    home.startCommonBg();
    EXPECT_FALSE(audio::isActive(1));
    home.tap();
    EXPECT_TRUE(soundLoader().isPlaying("touch")) << "only the music is off";
    lib::appConfig().musicState = true;
}

TEST_F(Sounds, TheSwitchSilencesTheMusicAndBringsItBack) {
    scene.startCommonBg();
    pass(2100);
    for (bool isOn : {false, true}) {
        lib::appConfig().musicState = isOn;
        scene.followMusicSwitch();
        pass(1100);
        EXPECT_TRUE(isMusic("bg")) << "it goes on unheard";
        EXPECT_NEAR(audio::volume(1), isOn ? 1 : 0, 0.01);
    }
    scene.stopAll();
    scene.followMusicSwitch();
    EXPECT_TRUE(isMusic("bg"));
}

TEST_F(Sounds, AThemeBringsItsMusic) {
    scene.startCommonBg();
    pass(2100);
    scene.changeCommonBg(timers, "build_theme_02");
    pass(250);
    EXPECT_TRUE(isMusic("bg"));
    EXPECT_LT(audio::volume(1), 0.7);
    pass(280);
    EXPECT_FALSE(audio::isActive(1));
    pass(50);
    EXPECT_TRUE(isMusic("build_theme_02"));
    pass(550);
    EXPECT_NEAR(audio::volume(1), 1, 0.01);
    scene.changeCommonBg(timers, "build_no_such_theme");
    EXPECT_TRUE(isMusic("build_theme_02"));

    // Two choices in a row: only the second is heard.
    scene.changeCommonBg(timers, "build_theme_03");
    pass(300);
    scene.changeCommonBg(timers, "build_theme_04");
    EXPECT_FALSE(audio::isActive(1));
    pass(500);
    EXPECT_FALSE(audio::isActive(1));
    pass(100);
    EXPECT_TRUE(isMusic("build_theme_04"));

    // The screen that asked goes before the change: the next one begins anew.
    scene.changeCommonBg(timers, "build_theme_05");
    timers.cancelAll();
    scene.startCommonBg();
    EXPECT_TRUE(isMusic("bg"));
}

TEST_F(Sounds, AHeldSoundEndsWithTheHolding) {
    soundLoader().dynamicLoadSounds("cut");
    AudioPlayer player("cut_moving");
    for (int i = 0; i < 12; ++i) {
        player.play();
        pass(100);
    }
    std::vector<int> channels = soundLoader().findTargetChannel("cut_moving");
    ASSERT_EQ(channels.size(), 1u);
    EXPECT_TRUE(audio::isPlaying(channels[0]));
    ASSERT_EQ(soundLoader().findChannelHandle(channels[0]).size(), 1u);
    EXPECT_EQ(soundLoader().findChannelHandle(channels[0])[0]->id(), "cut_moving");
    EXPECT_TRUE(soundLoader().findChannelHandle(channels[0] + 1).empty());
    pass(200);
    EXPECT_TRUE(audio::isPaused(channels[0]));
    player.play();
    EXPECT_TRUE(audio::isPlaying(channels[0])) << "it goes on where it paused";
}

TEST_F(Sounds, OneSoundComesAndGoesAlone) {
    const lib::SoundEntry* tap = soundLoader().getInfo("touch");
    soundLoader().addAudioSource("mine", {.file = tap->file, .duration = 50, .channel = 2});
    EXPECT_TRUE(soundLoader().checkRedundant("mine"));
    soundLoader().load("mine");
    auto mine = soundLoader().play("mine");
    ASSERT_TRUE(mine);
    EXPECT_EQ(mine->channel(), 2);
    pass(100);
    EXPECT_FALSE(mine->isPlaying());
    soundLoader().remove("mine");
    EXPECT_TRUE(soundLoader().findSound("touch")) << "its file has another name, too";

    soundLoader().load("gallery_camera");
    EXPECT_TRUE(soundLoader().play("gallery_camera"));
    soundLoader().remove("gallery_camera");
    EXPECT_FALSE(soundLoader().play("gallery_camera"));
}

}  // namespace
