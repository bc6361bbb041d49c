/*
 * Pulls blocks of stereo floats from a SoundMixer and keeps them queued on an OpenAL source. Open
 * makes a Stream and keeps it only if the whole setup worked. Feed then refills the buffers that
 * have been played, or drops the Stream once its device is gone. No thread is started here: the
 * sound lasts only while the caller keeps feeding.
 */
#include "engine/sound/sound_device.h"

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <array>

#include "engine/sound/sound_mixer.h"

// One stereo stream through OpenAL, which knows how to reach every kind of device.
class SoundDevice::Stream {
public:
    Stream() : device(alcOpenDevice(nullptr)) {
        if (!device) return;
        // The refresh fits the block: 48000 / 480 = 100 a second, so one block lasts 10 ms. The 0
        // ends the list.
        const ALCint wishes[] = {ALC_FREQUENCY, SoundMixer::Rate, ALC_REFRESH, SoundMixer::Rate / BlockFrames, 0};
        context = alcCreateContext(device, wishes);
        if (!context || !alcMakeContextCurrent(context)) return;
        alGenSources(1, &source);
        alGenBuffers(ALsizei(buffers.size()), buffers.data());
        // The two channels go straight to the two ears, not into a room around the listener.
        if (alIsExtensionPresent("AL_SOFT_direct_channels")) alSourcei(source, AL_DIRECT_CHANNELS_SOFT, AL_TRUE);
        // OpenAL holds an error until it is asked for, so one check covers the calls above.
        isReady = alGetError() == AL_NO_ERROR && alIsExtensionPresent("AL_EXT_FLOAT32");
    }

    ~Stream() {
        if (source) {
            alDeleteSources(1, &source);
            alDeleteBuffers(ALsizei(buffers.size()), buffers.data());
        }
        // A context can't be destroyed while it is current, nor a device closed before its context
        // is gone.
        alcMakeContextCurrent(nullptr);
        if (context) alcDestroyContext(context);
        if (device) alcCloseDevice(device);
    }

    bool IsReady() const { return isReady; }

    bool IsConnected() const {
        ALCint isConnected = ALC_TRUE;
        if (alcIsExtensionPresent(device, "ALC_EXT_disconnect")) alcGetIntegerv(device, ALC_CONNECTED, 1, &isConnected);
        return isConnected;
    }

    void Feed(SoundMixer& mixer) {
        // Only the first call has work here: five blocks, 50 ms of sound. After that filled stays
        // at 5, and just the played buffers come round again.
        for (; filled < buffers.size(); filled++) Queue(buffers[filled], mixer);
        ALint played = 0, state = 0;
        alGetSourcei(source, AL_BUFFERS_PROCESSED, &played);
        for (; played > 0; played--) {
            ALuint buffer = 0;
            alSourceUnqueueBuffers(source, 1, &buffer);
            Queue(buffer, mixer);
        }
        // It stops by itself when it once was not fed in time.
        alGetSourcei(source, AL_SOURCE_STATE, &state);
        if (state != AL_PLAYING) alSourcePlay(source);
    }

private:
    static constexpr int BlockFrames = 480;

    void Queue(ALuint buffer, SoundMixer& mixer) {
        std::array<float, 2 * BlockFrames> block;
        mixer.Mix(block);
        // OpenAL copies the samples, so block may go when this returns.
        alBufferData(buffer, AL_FORMAT_STEREO_FLOAT32, block.data(), sizeof(block), SoundMixer::Rate);
        alSourceQueueBuffers(source, 1, &buffer);
    }

    ALCdevice* device;
    ALCcontext* context = nullptr;
    ALuint source = 0;
    std::array<ALuint, 5> buffers{};
    size_t filled = 0;
    bool isReady = false;
};

SoundDevice::SoundDevice() = default;
SoundDevice::~SoundDevice() = default;

std::vector<std::string> SoundDevice::Names() {
    // One behind the other, and an empty one at the end.
    std::vector<std::string> names;
    const char* name = alcGetString(nullptr, ALC_ALL_DEVICES_SPECIFIER);
    for (; name && *name; name += names.back().size() + 1) names.emplace_back(name);
    return names;
}

bool SoundDevice::Open() {
    stream = std::make_unique<Stream>();
    if (!stream->IsReady()) stream = nullptr;
    return IsOpen();
}

// Call it only while IsOpen is true. After a disconnection it is false, until Open succeeds again.
void SoundDevice::Feed(SoundMixer& mixer) {
    if (stream->IsConnected())
        stream->Feed(mixer);
    else
        stream = nullptr;
}
