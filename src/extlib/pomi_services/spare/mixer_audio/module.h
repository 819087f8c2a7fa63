#pragma once

#include <array>
#include <map>
#include <string>

#include "platform/sound/audio.h"

namespace pomi_services {

struct MixerPlayOptions {
    int channel = 0;  // 0 = the first that is free and not reserved
    int loops = 0;    // how often to repeat; -1 = for ever
    double duration = 0, fadein = 0;
    double pitch = 1;
    std::function<void(int channel, bool completed)> onComplete;
};

// A mixer beside the game's own: 32 channels, numbered from 1, which go on when a screen stops its sounds. A sound is
// known by its file's name from loading to dispose(). Volumes are 0 to 1, each channel keeps its own within bounds;
// times are ms. Channel 0 means all of them; one that doesn't exist changes nothing and answers false or 0.
class MixerAudio {
public:
    MixerAudio() = default;
    ~MixerAudio() { stop(); }
    MixerAudio(const MixerAudio&) = delete;
    MixerAudio& operator=(const MixerAudio&) = delete;

    // A short sound is ready in memory; a stream is read while it plays, on one channel at a time. False when the file
    // is missing or broken; bytes that can't be read are also told to the maker.
    bool loadSound(const std::string& file, platform::Folder folder = platform::Folder::resource);
    bool loadStream(const std::string& file, platform::Folder folder = platform::Folder::resource);
    bool loadSoundFromArchive(const std::string& file, const std::string& bytes);
    bool loadStreamFromArchive(const std::string& file, std::string bytes);
    bool dispose(const std::string& file);  // it falls silent, too
    double getDuration(const std::string& file) const;

    using PlayOptions = MixerPlayOptions;
    int play(const std::string& file, const PlayOptions& options = {});  // the channel, or 0

    bool stop(int channel = 0);
    bool pause(int channel = 0);
    bool resume(int channel = 0);
    // How many channels take part.
    int fade(int channel = 0, double volume = 0, double time = 1000);
    int fadeOut(int channel = 0, double time = 1000);  // then they stop; the next sound there is as loud as before
    void stopWithDelay(double time);                   // what plays now

    bool seek(double time, int channel);
    bool seek(double time, const std::string& file);  // on the first channel that plays it
    bool rewind(int channel) { return seek(0, channel); }
    bool rewind(const std::string& file) { return seek(0, file); }
    bool setPitch(int channel, double factor);
    bool setSpeed(int channel, double speed);  // multiplied with the pitch

    double getVolume() const { return globalVolume; }  // of everything here
    void setVolume(double volume);
    double getVolume(int channel) const;  // of all: their average, as for the bounds; -1 when there is no such channel
    bool setVolume(double volume, int channel);
    double getMinVolume(int channel) const { return average(channel, &Channel::minVolume); }
    double getMaxVolume(int channel) const { return average(channel, &Channel::maxVolume); }
    bool setMinVolume(double volume, int channel = 0) { return setBound(&Channel::minVolume, volume, channel); }
    bool setMaxVolume(double volume, int channel = 0) { return setBound(&Channel::maxVolume, volume, channel); }

    bool reserveChannels(int count);  // 1 to count play only what names them; 0 frees all
    int findFreeChannel(int from = 1) const;
    bool isChannelActive(int channel) const;  // playing or paused
    bool isChannelPlaying(int channel) const;
    bool isChannelPaused(int channel) const;

    static constexpr int totalChannels = platform::audio::channelCount;
    int freeChannels() const { return totalChannels - usedChannels(); }
    int usedChannels() const { return count(true, true); }
    int unreservedFreeChannels() const { return count(false, false); }
    int unreservedUsedChannels() const { return count(true, false); }

private:
    struct Channel {
        double volume = 1, minVolume = 0, maxVolume = 1;
        bool reserved = false;
        std::string fileName;  // what plays here, or played last
        double pitch = 1, speed = 1;
    };
    struct Loaded {
        platform::audio::SoundRef sound;
        bool isStream = false;
    };

    bool hold(const std::string& file, platform::audio::SoundRef sound, bool isStream);
    int channelOf(const std::string& file) const;  // 0 = nowhere
    bool setBound(double Channel::*bound, double volume, int channel);
    double average(int channel, double Channel::*value) const;
    int count(bool used, bool withReserved) const;
    template <class Action>
    int eachActive(int channel, Action action);  // how many there were

    std::array<Channel, totalChannels> channels;
    std::map<std::string, Loaded> loaded;
    double globalVolume = 1;
};

}  // namespace pomi_services
