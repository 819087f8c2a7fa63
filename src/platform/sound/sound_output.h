#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace platform::audio {

// One of the device's voices: plays what is queued, in order.
class Voice {
public:
    Voice();
    ~Voice();
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;

    bool hasRoom();   // for another piece
    bool isEmpty();   // everything queued was heard
    void queue(const std::vector<std::int16_t>& stereo, int rate);
    void play();      // also goes on when the queue had run dry
    void pause();
    void clear();     // silent, with nothing queued
    void setGain(double gain);
    void setPitch(double factor);

private:
    void takeBackHeard();
    unsigned source = 0;
    std::vector<unsigned> buffers, spare;
};

// The sound device.
class Output {
public:
    // A silent one takes its time from render().
    explicit Output(bool isSilent);
    ~Output();
    Output(const Output&) = delete;
    Output& operator=(const Output&) = delete;

    bool isSilent() const { return silent; }
    void render(double ms);  // the silent device plays on by this time
    double level() const { return renderedLevel; }

private:
    struct Device;
    std::unique_ptr<Device> device;
    bool silent;
    double framesOwed = 0, renderedLevel = 0;
};

}  // namespace platform::audio
