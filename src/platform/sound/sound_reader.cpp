#include "platform/sound/sound_reader.h"

#include <cstring>

#include <sndfile.h>

namespace platform::audio {

namespace {

using Bytes = std::shared_ptr<const std::string>;

// Reads a file that lies in memory, so that a packed one is no different from a loose one.
class FileReader : public SoundReader {
public:
    explicit FileReader(Bytes file) : bytes(std::move(file)) {
        SF_VIRTUAL_IO access{size, seekByte, readBytes, nullptr, tell};
        sound = sf_open_virtual(&access, SFM_READ, &info, this);
    }
    ~FileReader() override {
        if (sound) sf_close(sound);
    }

    bool isSound() const { return sound && info.frames > 0 && info.channels > 0 && info.samplerate > 0; }
    int rate() const { return info.samplerate; }
    std::size_t frames() const { return static_cast<std::size_t>(info.frames); }

    std::size_t read(std::int16_t* samples, std::size_t count) override {
        if (info.channels == samplesAFrame) return framesRead(samples, count);
        piece.resize(count * info.channels);
        const std::size_t read = framesRead(piece.data(), count);
        const std::size_t right = info.channels > 1 ? 1 : 0;
        for (std::size_t i = 0; i < read; ++i) {
            samples[2 * i] = piece[i * info.channels];
            samples[2 * i + 1] = piece[i * info.channels + right];
        }
        return read;
    }
    void seek(std::size_t frame) override { sf_seek(sound, static_cast<sf_count_t>(frame), SEEK_SET); }

private:
    std::size_t framesRead(std::int16_t* samples, std::size_t count) {
        return static_cast<std::size_t>(std::max<sf_count_t>(0, sf_readf_short(sound, samples, count)));
    }

    static FileReader& self(void* data) { return *static_cast<FileReader*>(data); }
    static sf_count_t size(void* data) { return static_cast<sf_count_t>(self(data).bytes->size()); }
    static sf_count_t tell(void* data) { return self(data).place; }
    static sf_count_t seekByte(sf_count_t offset, int from, void* data) {
        const sf_count_t base = from == SEEK_SET ? 0 : from == SEEK_CUR ? tell(data) : size(data);
        return self(data).place = std::clamp<sf_count_t>(base + offset, 0, size(data));
    }
    static sf_count_t readBytes(void* target, sf_count_t count, void* data) {
        const sf_count_t read = std::min(count, size(data) - tell(data));
        std::memcpy(target, self(data).bytes->data() + tell(data), static_cast<std::size_t>(read));
        self(data).place += read;
        return read;
    }

    Bytes bytes;
    sf_count_t place = 0;
    SF_INFO info{};
    SNDFILE* sound = nullptr;
    std::vector<std::int16_t> piece;
};

class StreamedSound : public Sound {
public:
    explicit StreamedSound(Bytes file) : bytes(std::move(file)) {}
    std::unique_ptr<SoundReader> reader() const override { return std::make_unique<FileReader>(bytes); }

private:
    Bytes bytes;
};

using Samples = std::shared_ptr<const std::vector<std::int16_t>>;

class MemoryReader : public SoundReader {
public:
    explicit MemoryReader(Samples samples) : all(std::move(samples)) {}
    std::size_t read(std::int16_t* samples, std::size_t frames) override {
        const std::size_t count = std::min(frames * samplesAFrame, all->size() - place);
        std::copy_n(all->begin() + static_cast<std::ptrdiff_t>(place), count, samples);
        place += count;
        return count / samplesAFrame;
    }
    void seek(std::size_t frame) override { place = std::min(frame * samplesAFrame, all->size()); }

private:
    Samples all;
    std::size_t place = 0;
};

class DecodedSound : public Sound {
public:
    explicit DecodedSound(Samples all) : samples(std::move(all)) {}
    std::unique_ptr<SoundReader> reader() const override { return std::make_unique<MemoryReader>(samples); }

private:
    Samples samples;
};

template <class Kind, class Content>
std::shared_ptr<const Sound> make(Content content, int rate, std::size_t frames) {
    auto sound = std::make_shared<Kind>(std::move(content));
    sound->rate = rate;
    sound->frames = frames;
    return sound;
}

}  // namespace

std::shared_ptr<const Sound> decodedSound(const std::string& file) {
    FileReader reader(std::make_shared<const std::string>(file));
    if (!reader.isSound()) return nullptr;
    // The length that a file tells may be wrong: what counts is what can be read.
    constexpr std::size_t step = 1 << 16;
    std::vector<std::int16_t> samples;
    for (std::size_t frames = 0, read = step; read == step; frames += read) {
        samples.resize((frames + step) * samplesAFrame);
        read = reader.read(samples.data() + frames * samplesAFrame, step);
        samples.resize((frames + read) * samplesAFrame);
    }
    samples.shrink_to_fit();
    const std::size_t frames = samples.size() / samplesAFrame;
    if (frames == 0) return nullptr;
    auto all = std::make_shared<const std::vector<std::int16_t>>(std::move(samples));
    return make<DecodedSound>(std::move(all), reader.rate(), frames);
}

std::shared_ptr<const Sound> streamedSound(std::string file) {
    const auto bytes = std::make_shared<const std::string>(std::move(file));
    const FileReader reader(bytes);
    return reader.isSound() ? make<StreamedSound>(bytes, reader.rate(), reader.frames()) : nullptr;
}

}  // namespace platform::audio
