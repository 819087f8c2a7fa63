#include "platform/sound/sound_output.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include "platform/program/log.h"

namespace platform::audio {

namespace {

constexpr int piecesAhead = 16;
constexpr int silentRate = 44100;

}  // namespace

Voice::Voice() : buffers(piecesAhead) {
    alGenSources(1, &source);
    alGenBuffers(piecesAhead, buffers.data());
    spare = buffers;
    if (alIsExtensionPresent("AL_SOFT_direct_channels")) alSourcei(source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
}

Voice::~Voice() {
    clear();
    alDeleteSources(1, &source);
    alDeleteBuffers(piecesAhead, buffers.data());
}

void Voice::takeBackHeard() {
    ALint heard = 0;
    alGetSourcei(source, AL_BUFFERS_PROCESSED, &heard);
    for (; heard > 0; --heard) {
        ALuint buffer = 0;
        alSourceUnqueueBuffers(source, 1, &buffer);
        spare.push_back(buffer);
    }
}

bool Voice::hasRoom() {
    takeBackHeard();
    return !spare.empty();
}

bool Voice::isEmpty() {
    takeBackHeard();
    return spare.size() == buffers.size();
}

void Voice::queue(const std::vector<std::int16_t>& stereo, int rate) {
    const ALuint buffer = spare.back();
    spare.pop_back();
    alBufferData(buffer, AL_FORMAT_STEREO16, stereo.data(), static_cast<ALsizei>(stereo.size() * sizeof stereo[0]),
                 rate);
    alSourceQueueBuffers(source, 1, &buffer);
}

void Voice::play() {
    ALint state = 0;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    if (state != AL_PLAYING) alSourcePlay(source);
}

void Voice::pause() { alSourcePause(source); }

void Voice::clear() {
    alSourceRewind(source);
    alSourcei(source, AL_BUFFER, 0);
    spare = buffers;
}

void Voice::setGain(double gain) { alSourcef(source, AL_GAIN, static_cast<ALfloat>(gain)); }
void Voice::setPitch(double factor) { alSourcef(source, AL_PITCH, static_cast<ALfloat>(factor)); }

struct Output::Device {
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;

    bool open(ALCdevice* opened, const ALCint* attributes) {
        device = opened;
        context = device ? alcCreateContext(device, attributes) : nullptr;
        return context && alcMakeContextCurrent(context);
    }
    void close() {
        alcMakeContextCurrent(nullptr);
        if (context) alcDestroyContext(context);
        if (device) alcCloseDevice(device);
        context = nullptr;
        device = nullptr;
    }
    ~Device() { close(); }
};

Output::Output(bool isSilent) : device(std::make_unique<Device>()), silent(isSilent) {
    if (!silent && !device->open(alcOpenDevice(nullptr), nullptr)) {
        log("There is no sound device: the game plays silently");
        device->close();
        silent = true;
    }
    if (!silent) return;
    const ALCint attributes[] = {ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_SHORT_SOFT,
                                 ALC_FREQUENCY, silentRate, 0};
    device->open(alcLoopbackOpenDeviceSOFT(nullptr), attributes);
}

Output::~Output() = default;

void Output::render(double ms) {
    framesOwed += ms * silentRate / 1000;
    const auto frames = static_cast<std::size_t>(framesOwed);
    framesOwed -= static_cast<double>(frames);
    std::vector<std::int16_t> samples(frames * 2);
    alcRenderSamplesSOFT(device->device, samples.data(), static_cast<ALCsizei>(frames));
    double sum = 0;
    for (const std::int16_t sample : samples) sum += static_cast<double>(sample) * sample;
    renderedLevel = frames > 0 ? std::sqrt(sum / static_cast<double>(samples.size())) / 32768 : 0;
}

}  // namespace platform::audio
