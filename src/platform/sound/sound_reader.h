#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace platform::audio {

constexpr int samplesAFrame = 2;  // everything is stereo; a single channel is heard on both sides

// Reads a sound from a place that moves forward.
class SoundReader {
public:
    virtual ~SoundReader() = default;
    // Answers how many frames there were; fewer than asked for at the end.
    virtual std::size_t read(std::int16_t* samples, std::size_t frames) = 0;
    virtual void seek(std::size_t frame) = 0;
};

class Sound {
public:
    virtual ~Sound() = default;
    virtual std::unique_ptr<SoundReader> reader() const = 0;

    int rate = 0;  // frames a second
    std::size_t frames = 0;
};

// Nothing when the bytes are no sound. Any form that the sound library knows: OGG, WAV, MP3, FLAC.
std::shared_ptr<const Sound> decodedSound(const std::string& file);
std::shared_ptr<const Sound> streamedSound(std::string file);

}  // namespace platform::audio
