#pragma once
#include <cstdint>
#include <fstream>
#include <span>
#include <string>
#include <vector>

// Writes a sound into a WAV file while it goes on: 16 bits, left and right in turn. The file is
// complete once the writer has closed it.
class WavWriter {
public:
    // Throws when there can be no such file.
    WavWriter(const std::string& path, int rate);
    ~WavWriter() { Close(); }

    void Write(std::span<const float> stereo);
    // A new part of the piece begins here; SoundClip::Parts gives the places back.
    void Mark() { marks.push_back(frames); }
    // False when the disk was full.
    bool Close();

private:
    void WriteHeader();
    void WriteMarks();
    template <class... Numbers>
    void Put(const char* name, Numbers... numbers);

    std::ofstream file;
    int rate;
    uint32_t frames = 0;
    std::vector<uint32_t> marks;
};
