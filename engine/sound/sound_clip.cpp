#include "engine/sound/sound_clip.h"

#include <cstring>
#include <fstream>
#include <iterator>
#include <map>
#include <stdexcept>
#include <string_view>

#include "engine/base/log.h"

namespace {

template <class T>
T NumberAt(std::string_view data, size_t place) {
    if (place + sizeof(T) > data.size()) throw std::runtime_error("it ends too early");
    T number;
    std::memcpy(&number, data.data() + place, sizeof(T));
    return number;
}

// The content of the chunk with this name; the file is a row of chunks.
std::string_view Chunk(std::string_view file, std::string_view name) {
    for (size_t place = 12; place + 8 <= file.size();) {
        size_t size = NumberAt<uint32_t>(file, place + 4);
        if (file.substr(place, 4) == name) return file.substr(place + 8, size);
        place += 8 + size + size % 2;
    }
    throw std::runtime_error("it has no part '" + std::string(name) + "'");
}

std::string ReadBytes(const std::string& path) {
    std::ifstream stream(path, std::ios::binary);
    if (!stream) throw std::runtime_error("there is no such file");
    return {std::istreambuf_iterator<char>(stream), {}};
}

}  // namespace

std::shared_ptr<const SoundClip> SoundClip::ReadWav(std::string_view file) {
    if (!file.starts_with("RIFF")) throw std::runtime_error("it is no WAV file");

    auto format = Chunk(file, "fmt ");
    int channels = NumberAt<uint16_t>(format, 2), rate = int(NumberAt<uint32_t>(format, 4));
    bool isPlain = NumberAt<uint16_t>(format, 0) == 1 && NumberAt<uint16_t>(format, 14) == 16;
    if (!isPlain) throw std::runtime_error("its samples must be plain ones of 16 bits");

    auto data = Chunk(file, "data");
    std::vector<int16_t> samples(data.size() / sizeof(int16_t));
    std::memcpy(samples.data(), data.data(), samples.size() * sizeof(int16_t));
    return std::make_shared<SoundClip>(std::move(samples), channels, rate);
}

SoundClip::SoundClip(std::vector<int16_t> given, int channels, int rate)
    : samples(std::move(given)), channels(channels), rate(rate) {
    if (channels < 1 || channels > 2 || rate <= 0)
        throw std::invalid_argument("A sound has one or two channels and a rate");
    frames = int64_t(samples.size()) / channels;
    if (frames == 0) throw std::invalid_argument("A sound needs samples");
}

std::shared_ptr<const SoundClip> SoundClip::Load(const std::string& path) {
    static std::map<std::string, std::weak_ptr<const SoundClip>> inUse;
    if (auto clip = inUse[path].lock()) return clip;
    try {
        auto clip = ReadWav(ReadBytes(path));
        inUse[path] = clip;
        return clip;
    } catch (const std::exception& problem) {
        Log::Error("Can't load the sound " + path + ": " + problem.what());
        return nullptr;
    }
}
