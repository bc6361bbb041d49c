#pragma once
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <vector>

#include "engine/sound/limiter.h"

class PlayingSound;
class WavWriter;

// Where all voices meet. The loudspeaker takes the sum from here, stretch by stretch; in a
// game that nobody listens to, time just passes, and every sound ends when it would.
class SoundMixer {
public:
    static constexpr int Rate = 48000;

    SoundMixer();
    ~SoundMixer();

    // Fills the frames, left and right in turn, with what comes next.
    void Mix(std::span<float> stereo);
    void Skip(double seconds);
    // All fall silent where they are, and go on from there.
    void Rest(bool isResting);

    // Keeps all that comes from now on in a WAV file, whether somebody listens or not.
    void Record(const std::string& path);
    void StopRecording();

private:
    friend class Voice;

    void MixNext(std::span<float> stereo);
    void LeadTo(float level, std::span<float> stereo);
    void RemoveSilent();

    // The loudspeaker has a thread of its own.
    std::mutex mutex;
    std::vector<std::shared_ptr<PlayingSound>> sounds;
    bool isResting = false;
    float level = 1;  // of all together, at the end of the last stretch
    Limiter limiter;

    std::unique_ptr<WavWriter> recording;
    double unrecorded = 0;  // frames that time has brought, but that don't fill a stretch yet
};
