#pragma once
#include <memory>
#include <mutex>
#include <span>
#include <vector>

class PlayingSound;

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

private:
    friend class Voice;

    void RemoveSilent();

    // The loudspeaker has a thread of its own.
    std::mutex mutex;
    std::vector<std::shared_ptr<PlayingSound>> sounds;
};
