#include "tools/synth/wav.h"

#include <filesystem>
#include <span>
#include <stdexcept>

#include "engine/sound/wav_writer.h"

void WriteWav(const Stereo& sound, const std::string& path) {
    std::vector<float> samples;
    samples.reserve(2 * sound.Frames());
    for (size_t i = 0; i < sound.Frames(); i++) samples.insert(samples.end(), {sound.left[i], sound.right[i]});

    // A game that is running may still play the old file.
    std::string fresh = path + ".new";
    WavWriter file(fresh, SampleRate);
    size_t written = 0;
    for (size_t part : sound.parts) {
        file.Write(std::span(samples).subspan(2 * written, 2 * (part - written)));
        file.Mark();
        written = part;
    }
    file.Write(std::span(samples).subspan(2 * written));
    if (!file.Close()) throw std::runtime_error("can't write " + path);
    std::filesystem::rename(fresh, path);
}
