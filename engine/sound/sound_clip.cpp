#include "engine/sound/sound_clip.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <map>
#include <stdexcept>

#include "engine/base/log.h"

namespace {

template <class T>
T NumberAt(std::string_view data, size_t place) {
    if (place + sizeof(T) > data.size()) throw std::runtime_error("it ends too early");
    T number;
    std::memcpy(&number, data.data() + place, sizeof(T));
    return number;
}

// The content of the chunk with this name, empty without one; the file is a row of chunks.
std::string_view Chunk(std::string_view file, std::string_view name) {
    for (size_t place = 12; place + 8 <= file.size();) {
        size_t size = NumberAt<uint32_t>(file, place + 4);
        if (file.substr(place, 4) == name) return file.substr(place + 8, size);
        place += 8 + size + size % 2;
    }
    return {};
}

// The bytes of a file, as if they were in memory: the system reads what is looked at.
class FileInMemory {
public:
    explicit FileInMemory(const std::string& path) {
        int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
        if (file < 0) throw std::runtime_error("there is no such file");
        size = size_t(std::max<off_t>(0, lseek(file, 0, SEEK_END)));
        place = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0);
        close(file);
        if (place == MAP_FAILED) throw std::runtime_error("it is empty, or no file");
    }
    FileInMemory(const FileInMemory&) = delete;
    FileInMemory& operator=(const FileInMemory&) = delete;
    ~FileInMemory() { munmap(place, size); }

    std::string_view Bytes() const { return {static_cast<const char*>(place), size}; }

private:
    void* place;
    size_t size;
};

}  // namespace

std::shared_ptr<const SoundClip> SoundClip::Read(std::string_view file, std::shared_ptr<const void> holder) {
    if (!file.starts_with("RIFF")) throw std::runtime_error("it is no WAV file");

    auto format = Chunk(file, "fmt ");
    int channels = NumberAt<uint16_t>(format, 2), rate = int(NumberAt<uint32_t>(format, 4));
    bool isPlain = NumberAt<uint16_t>(format, 0) == 1 && NumberAt<uint16_t>(format, 14) == 16;
    if (!isPlain) throw std::runtime_error("its samples must be plain ones of 16 bits");

    // Chunks begin at even places, as samples must.
    auto data = Chunk(file, "data");
    std::span samples(reinterpret_cast<const int16_t*>(data.data()), data.size() / sizeof(int16_t));
    std::shared_ptr<SoundClip> clip(new SoundClip(std::move(holder), samples, channels, rate));

    constexpr size_t MarkSize = 24, FrameInMark = 20;
    auto marks = Chunk(file, "cue ");
    for (size_t mark = 4; mark + MarkSize <= marks.size(); mark += MarkSize)
        clip->parts.push_back(double(NumberAt<uint32_t>(marks, mark + FrameInMark)) / rate);
    return clip;
}

std::shared_ptr<const SoundClip> SoundClip::ReadWav(std::string_view file) {
    auto copy = std::make_shared<const std::string>(file);
    return Read(*copy, copy);
}

SoundClip::SoundClip(std::vector<int16_t> samples, int channels, int rate)
    : SoundClip(std::make_shared<const std::vector<int16_t>>(std::move(samples)), channels, rate) {}

SoundClip::SoundClip(std::shared_ptr<const std::vector<int16_t>> samples, int channels, int rate)
    : SoundClip(samples, *samples, channels, rate) {}

SoundClip::SoundClip(std::shared_ptr<const void> holder, std::span<const int16_t> samples, int channels, int rate)
    : holder(std::move(holder)), samples(samples), channels(channels), rate(rate) {
    if (channels < 1 || channels > 2 || rate <= 0)
        throw std::invalid_argument("A sound has one or two channels and a rate");
    frames = int64_t(samples.size()) / channels;
    if (frames == 0) throw std::invalid_argument("A sound needs samples");
}

std::shared_ptr<const SoundClip> SoundClip::Load(const std::string& path) {
    static std::map<std::string, std::weak_ptr<const SoundClip>> inUse;
    if (auto clip = inUse[path].lock()) return clip;
    try {
        auto file = std::make_shared<const FileInMemory>(path);
        auto clip = Read(file->Bytes(), file);
        inUse[path] = clip;
        return clip;
    } catch (const std::exception& problem) {
        Log::Error("Can't load the sound " + path + ": " + problem.what());
        return nullptr;
    }
}
