#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// A recorded sound. All who play it share it, and it goes when the last one has let go of it.
class SoundClip {
public:
    // Takes a WAV file of 16 bits. Its samples are read when they are heard, so that even a long
    // piece of music is there at once. A file that is in use already is not opened again; one
    // that can't be read is logged, and gives none.
    static std::shared_ptr<const SoundClip> Load(const std::string& path);
    // The same from the file's bytes: what was downloaded. Throws on anything else.
    static std::shared_ptr<const SoundClip> ReadWav(std::string_view file);

    // Samples of the left and the right ear take turns; with one channel both hear the same.
    SoundClip(std::vector<int16_t> samples, int channels, int rate);

    double Length() const { return double(frames) / rate; }  // seconds
    int Rate() const { return rate; }
    int64_t Frames() const { return frames; }
    // Where the sections of a piece of music begin, in seconds; none for other sounds.
    const std::vector<double>& Parts() const { return parts; }

    struct Frame {
        float left, right;
    };
    Frame At(int64_t frame) const {
        const int16_t* sample = &samples[size_t(frame * channels)];
        return {float(sample[0]) / 32768, float(sample[channels - 1]) / 32768};
    }

private:
    SoundClip(std::shared_ptr<const std::vector<int16_t>> samples, int channels, int rate);
    SoundClip(std::shared_ptr<const void> holder, std::span<const int16_t> samples, int channels, int rate);
    static std::shared_ptr<const SoundClip> Read(std::string_view file, std::shared_ptr<const void> holder);

    std::shared_ptr<const void> holder;  // of the memory in which the samples lie
    std::span<const int16_t> samples;
    int channels, rate;
    int64_t frames;
    std::vector<double> parts;
};
