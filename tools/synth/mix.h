#pragma once
#include <cstddef>
#include <vector>

// As the game's mixer has it, which then need not convert.
constexpr int SampleRate = 48000;

struct Stereo {
    std::vector<float> left, right;
    std::vector<size_t> parts;  // frames at which the sections of a piece of music begin

    explicit Stereo(size_t frames) : left(frames), right(frames) {}
    size_t Frames() const { return left.size(); }
};

// What all voices play into: the straight sound and the share of it that goes into the room.
// In a loop, whatever rings on past the end rings on at the beginning.
struct Mix {
    Stereo dry, room;
    bool isLoop;

    Mix(double seconds, bool isLoop) : dry(size_t(seconds * SampleRate)), room(dry.Frames()), isLoop(isLoop) {}
};
