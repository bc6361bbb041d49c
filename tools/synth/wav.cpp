#include "tools/synth/wav.h"

#include <bit>
#include <cmath>
#include <cstdint>
#include <fstream>
#include <stdexcept>

void WriteWav(const Stereo& sound, const std::string& path) {
    static_assert(std::endian::native == std::endian::little, "WAV files are little-endian");
    std::vector<int16_t> samples;
    samples.reserve(sound.Frames() * 2);
    for (size_t i = 0; i < sound.Frames(); i++)
        for (float sample : {sound.left[i], sound.right[i]}) samples.push_back(int16_t(std::lround(sample * 32767)));

    std::ofstream file(path, std::ios::binary);
    auto text = [&](const char* word) { file.write(word, 4); };
    auto number = [&]<class T>(T value) { file.write(reinterpret_cast<const char*>(&value), sizeof(value)); };
    uint32_t size = uint32_t(samples.size() * sizeof(int16_t));
    text("RIFF"), number(uint32_t(36 + size)), text("WAVE");
    text("fmt "), number(uint32_t(16)), number(uint16_t(1)), number(uint16_t(2));
    number(uint32_t(SampleRate)), number(uint32_t(SampleRate * 4)), number(uint16_t(4)), number(uint16_t(16));
    text("data"), number(size);
    file.write(reinterpret_cast<const char*>(samples.data()), size);
    file.close();
    if (!file) throw std::runtime_error("can't write " + path);
}
