/*
 * Plays short tones through the audio module and checks channels, volumes and completion
 * callbacks. The fixture writes its sound files, starts the silent device and moves time on by a
 * clock that it hands to audio::update(), so nothing depends on real time. Completions are
 * delivered by these updates and gathered in a list, which is why a test passes at least one tick
 * before it expects one. The last test works a level below, with a Voice and two outputs.
 */
#include "platform/sound/audio.h"

#include <gtest/gtest.h>

#include "platform/sound/sound_output.h"
#include "support/test_folders.h"
#include "support/tone.h"

using namespace platform;

namespace {

// Sounds by a clock of the test's own.
struct Audio : testing::Test {
    TestFolders folders;
    double clock = 0;
    audio::SoundRef beep, longTone;
    std::vector<std::pair<int, bool>> completions;  // channel, completed
    double completedAt = 0;

    Audio() {
        files::write("beep.wav", tone(300), Folder::documents);
        files::write("long.wav", tone(5000), Folder::documents);
        audio::start(audio::Device::silent);
        audio::update(clock);
        beep = audio::load("beep.wav", Folder::documents);
        longTone = audio::openStream("long.wav", Folder::documents);
    }
    ~Audio() override {
        audio::end();
        // Reserved channels are shared state and would change the channel numbers in the next
        // test.
        audio::reserveChannels(0);
    }

    void pass(double ms) {
        // Whole ticks of 16.7 ms that fit into the given time: 20 ms are one tick, 490 are 29. The
        // small allowance keeps rounding from losing the last tick when the time is an exact
        // multiple, as with 100.
        for (const double end = clock + ms; clock + 1000.0 / 60 <= end + 1e-6;) audio::update(clock += 1000.0 / 60);
    }
    int play(const audio::SoundRef& sound, audio::PlayOptions options = {}) {
        // Replaces a callback given by the caller. Tests that need their own call audio::play()
        // directly.
        options.onComplete = [this](const audio::Completion& event) {
            completions.emplace_back(event.channel, event.completed);
            completedAt = clock;
        };
        return audio::play(sound, options);
    }
};

using Completions = std::vector<std::pair<int, bool>>;

}  // namespace

TEST_F(Audio, aSoundIsHeardAndThenTellsItsEnd) {
    EXPECT_NEAR(audio::duration(beep), 300, 0.1);
    EXPECT_EQ(play(beep), 1);
    pass(200);
    EXPECT_GT(audio::silentLevel(), 0.1);
    EXPECT_TRUE(audio::isPlaying(1));
    pass(200);
    EXPECT_EQ(completions, (Completions{{1, true}}));
    EXPECT_NEAR(completedAt, 308, 25);  // within a tick of its end
    EXPECT_FALSE(audio::isActive(1));
    pass(100);
    EXPECT_LT(audio::silentLevel(), 0.001);
}

TEST_F(Audio, repeatsSeeksAndPitch) {
    // Two repeats after the first run make 900 ms: not over at 850, over at 950.
    play(beep, {.loops = 2});
    pass(850);
    EXPECT_TRUE(completions.empty());
    pass(100);
    EXPECT_EQ(completions.size(), 1u);

    play(longTone, {.loops = -1});
    pass(12'000);
    EXPECT_TRUE(audio::isPlaying(1));
    EXPECT_GT(audio::silentLevel(), 0.1);
    audio::stop(1);
    // One tick, so that the stopped sound reports its end. It is the second completion.
    pass(20);

    play(longTone);
    // Leaves 200 of 5000 ms, which end within the 250 below.
    audio::seek(1, 4800);
    pass(250);
    EXPECT_EQ(completions.size(), 3u);

    play(beep);
    // At double pitch 300 ms last 150, so the sound ends within 200. At normal pitch the next one
    // doesn't.
    audio::setPitch(1, 2);
    pass(200);
    EXPECT_EQ(completions.size(), 4u);
    play(beep);  // pitch is back at 1
    pass(200);
    EXPECT_EQ(completions.size(), 4u);
}

TEST_F(Audio, fades) {
    // Set before anything plays. The fade rises to this volume and not to 1, so a tenth of the way
    // gives 0.08.
    audio::setVolume(1, 0.8);
    play(longTone, {.loops = -1, .fadeIn = 1000});
    pass(100);
    const double early = audio::silentLevel();
    EXPECT_NEAR(audio::volume(1), 0.08, 0.02);
    pass(1000);
    EXPECT_NEAR(audio::volume(1), 0.8, 1e-9);
    EXPECT_GT(audio::silentLevel(), 5 * early);

    audio::fade(1, 500, 0.2);
    pass(250);
    // Halfway from 0.8 to 0.2.
    EXPECT_NEAR(audio::volume(1), 0.5, 0.03);
    pass(300);
    EXPECT_NEAR(audio::volume(1), 0.2, 1e-9);

    audio::fadeOut(1, 500);
    pass(450);
    EXPECT_TRUE(audio::isActive(1));
    pass(100);
    EXPECT_FALSE(audio::isActive(1));
    EXPECT_EQ(completions, (Completions{{1, false}}));
    // Fading out ends the sound but leaves the channel its volume, or the next sound on it would
    // be silent.
    EXPECT_NEAR(audio::volume(1), 0.2, 1e-9);
}

TEST_F(Audio, pausesStopsAndLimits) {
    play(longTone);
    audio::pause(1);
    // Longer than the whole sound, which would have ended if the pause didn't hold its place.
    pass(6000);
    EXPECT_TRUE(audio::isPaused(1));
    EXPECT_FALSE(audio::isPlaying(1));
    EXPECT_LT(audio::silentLevel(), 0.001);
    audio::resume(1);
    pass(100);
    EXPECT_GT(audio::silentLevel(), 0.1);
    audio::stop();
    EXPECT_FALSE(audio::isActive(1));
    EXPECT_TRUE(completions.empty());  // never inside a call
    pass(20);
    EXPECT_EQ(completions, (Completions{{1, false}}));

    play(longTone, {.duration = 500});
    // 29 ticks are 483 ms, just short of the limit. Three more reach 533.
    pass(490);
    EXPECT_TRUE(audio::isActive(1));
    pass(50);
    EXPECT_FALSE(audio::isActive(1));
}

// A sound server may answer late. Here nobody hears of its answer.
TEST_F(Audio, playsUnheardUntilADeviceIsFound) {
    // Started again over the silent device. The sounds loaded before must remain usable.
    audio::start(audio::Device::real);
    audio::update(clock);
    play(beep, {.loops = 1});
    play(longTone, {.loops = -1});
    pass(550);
    EXPECT_TRUE(completions.empty());
    // One repeat makes 600 ms. The end is told on time by the clock, whether a device answers or
    // not.
    pass(100);
    EXPECT_EQ(completions, (Completions{{1, true}}));
    pass(6000);
    EXPECT_TRUE(audio::isPlaying(2));
}

TEST_F(Audio, channelsAreGivenOut) {
    // Channels 1 to 3 are now given out only when asked for by number, so the free choice begins
    // at 4.
    audio::reserveChannels(3);
    EXPECT_EQ(audio::play(beep, {.channel = 2}), 2);
    // 0 means that nothing plays: the channel is busy here, out of range in the next line, and
    // further down none is left.
    EXPECT_EQ(audio::play(beep, {.channel = 2}), 0);
    EXPECT_EQ(audio::play(beep, {.channel = 2 * audio::channelCount + 1}), 0);
    for (int channel = 4; channel <= 32; ++channel) EXPECT_EQ(audio::play(beep), channel);
    EXPECT_EQ(audio::play(beep), 0);
    EXPECT_EQ(audio::findFreeChannel(), 0);

    // A callback may start the next sound.
    audio::stop(5);
    // Takes the channel freed just before. Channel 1 is reserved and unused, so the callback is
    // sure to find it free.
    audio::play(beep, {.onComplete = [this](const audio::Completion&) { play(longTone, {.channel = 1}); }});
    pass(400);
    EXPECT_TRUE(audio::isPlaying(1));
}

TEST_F(Audio, brokenFilesGiveNothing) {
    // 20 bytes are less than the header of a WAV file.
    files::write("broken.wav", tone(100).substr(0, 20), Folder::documents);
    for (const char* name : {"broken.wav", "missing.wav"}) {
        EXPECT_FALSE(audio::load(name, Folder::documents));
        EXPECT_FALSE(audio::openStream(name, Folder::documents));
    }
    EXPECT_EQ(audio::play(nullptr), 0);
}

TEST(SoundDevice, anotherOneGoesOnWithWhatWasNotHeard) {
    constexpr int rate = 44100, pieceMs = 100;
    audio::Voice voice;
    auto first = std::make_unique<audio::Output>(true);
    first->use();
    voice.enterDevice();
    // Four pieces of 100 ms, silent and loud in turn, each 4410 frames of two samples. The
    // loudness tells later which piece is heard.
    for (const std::int16_t loudness : {0, 20000, 0, 20000})
        voice.queue(std::vector<std::int16_t>(2 * rate * pieceMs / 1000, loudness), rate);
    voice.play();
    // Stops in the middle of the second piece, the first loud one.
    first->render(1.5 * pieceMs);

    // The voice has to leave before its device is destroyed, and the pieces it still holds go with
    // it to the next one.
    voice.leaveDevice();
    first.reset();
    audio::Output second(true);
    second.use();
    voice.enterDevice();
    voice.play();
    for (const bool isLoud : {true, false, true}) {  // the piece that was interrupted comes again
        EXPECT_FALSE(voice.isEmpty());
        second.render(pieceMs);
        EXPECT_EQ(second.level() > 0.1, isLoud);
    }
    // The last piece has been heard by now, but it takes another round for the voice to count as
    // empty.
    second.render(pieceMs);
    EXPECT_TRUE(voice.isEmpty());
    voice.leaveDevice();
}
