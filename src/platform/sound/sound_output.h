#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <vector>

namespace platform::audio {

// One voice of the device in use: plays what is queued, in order.
class Voice {
public:
    Voice() = default;
    ~Voice();
    Voice(const Voice&) = delete;
    Voice& operator=(const Voice&) = delete;

    void enterDevice();  // that is in use now, and goes on with what the former one left; play() begins it
    void leaveDevice();

    bool hasRoom();   // for another piece
    bool isEmpty();   // everything queued was heard
    void queue(std::vector<std::int16_t> stereo, int rate);
    void play();      // also goes on when the queue had run dry
    void pause();
    void clear();     // silent, with nothing queued
    void setGain(double gain);
    void setPitch(double factor);

private:
    struct Piece {
        std::vector<std::int16_t> stereo;
        int rate;
    };
    void takeBackHeard();
    void send(const Piece& piece);

    unsigned source = 0;
    std::vector<unsigned> buffers, spare;
    std::deque<Piece> unheard;  // what is queued: another device would go on with it
    double gain = 1, pitch = 1;
};

// A sound device. May be opened on any thread: a real one takes a while.
class Output {
public:
    // A silent one takes its time from render().
    explicit Output(bool isSilent);
    ~Output();
    Output(const Output&) = delete;
    Output& operator=(const Output&) = delete;

    void use();            // voices enter this one from now on
    bool isThere() const;  // false when there was none, or when it went away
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
