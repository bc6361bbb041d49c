/*
 * Adds echo and reverberation to a mix. AddRoom first lays the echoes over the room track, so that
 * they are heard directly and also ring in the room, then sends that track through Walls and adds
 * the answer to the dry sound. Walls keeps its state from one Step to the next, so frames must
 * come in order.
 */
#include "tools/synth/room.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// Eight delay lines that feed each other: soon no single echo can be made out any more.
class Walls {
public:
    explicit Walls(const Room& room) {
        static constexpr int lengths[] = {1117, 1327, 1559, 1787, 2039, 2293, 2557, 2851};
        softness = 1 - std::exp(-6.2832f * room.lowPass / SampleRate);
        for (int i = 0; i < Lines; i++) {
            lines[i].resize(lengths[i]);
            // Longer lines lose more on a trip, so that all are down 60 dB after decay seconds. At
            // 1.2 s the shortest keeps 0.875, the longest 0.71.
            losses[i] = std::pow(10.0f, -3.0f * float(lengths[i]) / SampleRate / room.decay);
        }
    }

    void Step(float inLeft, float inRight, float& outLeft, float& outRight) {
        std::array<float, Lines> heard;
        float sum = 0;
        for (int i = 0; i < Lines; i++) {
            soft[i] += softness * (lines[i][places[i]] - soft[i]);
            sum += heard[i] = soft[i] * losses[i];
        }
        outLeft = heard[0] - heard[2] + heard[4] - heard[6];
        outRight = heard[1] - heard[3] + heard[5] - heard[7];
        for (int i = 0; i < Lines; i++) {
            // Taking a quarter of the sum from each line mixes them without changing their total
            // energy. The fading is thus left to losses and softness.
            lines[i][places[i]] = heard[i] - sum * 2 / Lines + (i % 2 ? inRight : inLeft);
            if (++places[i] == lines[i].size()) places[i] = 0;
        }
    }

private:
    static constexpr int Lines = 8;
    std::array<std::vector<float>, Lines> lines;
    std::array<size_t, Lines> places{};
    std::array<float, Lines> losses, soft{};
    float softness;
};

void AddEchoes(Stereo& sound, const Room& room, bool isLoop) {
    size_t distance = size_t(room.echo * SampleRate), frames = sound.Frames();
    // Echoes are taken from this copy, or they would echo themselves again.
    const Stereo original = sound;
    for (int echo = 1; echo <= 6; echo++) {
        float volume = std::pow(10.0f, room.echoVolume * float(echo) / 20);
        bool isCrossed = echo % 2;  // from wall to wall
        for (size_t from = 0; from < frames; from++) {
            size_t to = from + distance * size_t(echo);
            if (to >= frames && !isLoop) break;
            to %= frames;
            sound.left[to] += volume * (isCrossed ? original.right : original.left)[from];
            sound.right[to] += volume * (isCrossed ? original.left : original.right)[from];
        }
    }
}

}  // namespace

Stereo AddRoom(Mix mix, const Room& room) {
    if (room.echo > 0) {
        // Subtracted again below, so that the dry sound gains the echoes but not the sent sound a
        // second time.
        const Stereo sent = mix.room;
        AddEchoes(mix.room, room, mix.isLoop);
        for (size_t i = 0; i < sent.Frames(); i++) {
            mix.dry.left[i] += mix.room.left[i] - sent.left[i];
            mix.dry.right[i] += mix.room.right[i] - sent.right[i];
        }
    }

    Walls walls(room);
    float volume = std::pow(10.0f, room.volume / 20), left, right;
    size_t frames = mix.dry.Frames();
    size_t before = mix.isLoop ? std::min(frames, size_t(room.decay * SampleRate)) : 0;
    // Fills the walls with the end of the loop; what comes out is dropped.
    for (size_t i = frames - before; i < frames; i++) walls.Step(mix.room.left[i], mix.room.right[i], left, right);
    for (size_t i = 0; i < frames; i++) {
        walls.Step(mix.room.left[i], mix.room.right[i], left, right);
        mix.dry.left[i] += left * volume;
        mix.dry.right[i] += right * volume;
    }
    return std::move(mix.dry);
}
