/*
 * Streams 16-bit stereo to disk without keeping the samples in memory. The constructor writes a
 * header with sizes of zero, Write appends and counts frames, and Close adds the marks at the end,
 * then goes back and writes the header again with the true sizes.
 */
#include "engine/sound/wav_writer.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <stdexcept>

static_assert(std::endian::native == std::endian::little, "WAV files are little-endian");

WavWriter::WavWriter(const std::string& path, int rate) : file(path, std::ios::binary), rate(rate) {
    if (!file) throw std::runtime_error("can't write " + path);
    WriteHeader();
}

void WavWriter::Write(std::span<const float> stereo) {
    std::vector<int16_t> samples(stereo.size());
    // Clamped first, as louder samples would not fit: 1.5 becomes 32767, and 0.5 becomes 16384.
    std::transform(stereo.begin(), stereo.end(), samples.begin(),
                   [](float sample) { return int16_t(std::lround(std::clamp(sample, -1.0f, 1.0f) * 32767)); });
    file.write(reinterpret_cast<const char*>(samples.data()), std::streamsize(samples.size() * sizeof(int16_t)));
    frames += uint32_t(stereo.size() / 2);
}

bool WavWriter::Close() {
    if (!file.is_open()) return true;
    if (!marks.empty()) WriteMarks();
    file.seekp(0);
    WriteHeader();
    file.close();
    // A failed write leaves the stream failed, so this answers for all of them. Later calls return
    // true.
    return !file.fail();
}

// Each number takes as many bytes as its type, so callers must cast to the width that the format
// wants.
template <class... Numbers>
void WavWriter::Put(const char* name, Numbers... numbers) {
    file.write(name, 4);
    (file.write(reinterpret_cast<const char*>(&numbers), sizeof(numbers)), ...);
}

// The sizes in it are only known at the end, so it is written twice.
void WavWriter::WriteHeader() {
    // A second of 48000 frames has 192000 bytes; two marks add 12 + 48 = 60.
    uint32_t samples = frames * 4, marked = marks.empty() ? 0 : 12 + 24 * uint32_t(marks.size());
    Put("RIFF", 36 + samples + marked);
    Put("WAVE");
    Put("fmt ", uint32_t(16), uint16_t(1), uint16_t(2), uint32_t(rate), uint32_t(rate * 4), uint16_t(4), uint16_t(16));
    Put("data", samples);
}

void WavWriter::WriteMarks() {
    Put("cue ", uint32_t(4 + 24 * marks.size()), uint32_t(marks.size()));
    for (uint32_t number = 0; uint32_t mark : marks) {
        file.write(reinterpret_cast<const char*>(&++number), sizeof(number));
        file.write(reinterpret_cast<const char*>(&mark), sizeof(mark));
        Put("data", uint32_t(0), uint32_t(0), mark);
    }
}
