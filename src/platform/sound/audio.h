#pragma once

#include <functional>
#include <memory>
#include <string>

#include "platform/files/folder.h"

// Sounds on 32 channels, numbered from 1. Volumes are 0 to 1, times are ms. Where a function takes a channel, 0 means
// every channel; a channel that plays nothing, or that does not exist, is left alone.
namespace platform::audio {

constexpr int channelCount = 32;
// As many again follow for a second mixer. They play only what names them, and no 0 ever means them.
constexpr int firstSideChannel = channelCount + 1;

// A silent device plays by the clock that update() gets: a script that runs faster than real time hears its sounds end
// at the right moment. It also stands in where there is no device.
enum class Device { real, silent };
void start(Device device = Device::real);
void end();
// The loop calls this once a tick with its clock. Fades move here, and completions are told here.
void update(double nowMs);
// How loud the silent device was in the last update, 0 to 1: a script can tell that something is heard.
double silentLevel();

// Holds a sound. It may play on several channels at once, and plays on when everybody let go of it.
class Sound;
using SoundRef = std::shared_ptr<const Sound>;
// Nothing, and one log line, when the file is missing or broken.
SoundRef load(const std::string& path, Folder folder = Folder::resource);        // short sounds: ready in memory
SoundRef openStream(const std::string& path, Folder folder = Folder::resource);  // music: read while it plays
double duration(const SoundRef& sound);

struct Completion {
    int channel = 0;
    SoundRef sound;
    bool completed = false;  // it was heard in full; false when it was stopped earlier
};
struct PlayOptions {
    int channel = 0;      // 0 = the first free one that is not reserved
    int loops = 0;        // how often to repeat; -1 = for ever
    double fadeIn = 0;
    double duration = 0;  // stops after this time; 0 = never
    std::function<void(const Completion&)> onComplete;  // once, however the sound ended
};
// The channel, or 0 when nothing plays: no sound, no free channel, or the channel is in use. Pitch starts at 1; the
// volume is the channel's.
int play(const SoundRef& sound, const PlayOptions& options = {});

void stop(int channel = 0);
void stopAfter(int channel, double ms);  // of hearing it
void pause(int channel = 0);
void resume(int channel = 0);
void rewind(int channel);
void seek(int channel, double ms);
void setPitch(int channel, double factor);

void setVolume(int channel, double volume);
double volume(int channel);  // as it is now, in the middle of a fade too
void fade(int channel, double ms, double volume);
void fadeOut(int channel, double ms);  // then stops; the next sound there has the old volume again

bool isActive(int channel);  // playing or paused
bool isPlaying(int channel);
bool isPaused(int channel);

void reserveChannels(int count);  // channels 1 to count play only what names them
int findFreeChannel(int from = 1);  // 0 when there is none

}  // namespace platform::audio
