#include "engine/video/libav.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace Libav {

int Check(int result, const char* words) {
    if (result >= 0) return result;
    char reason[AV_ERROR_MAX_STRING_SIZE] = {};
    av_strerror(result, reason, sizeof(reason));
    throw std::runtime_error(std::string(words) + ": " + reason);
}

Memory::Memory(std::string content, bool isWritten) : bytes(std::move(content)) {
    av_log_set_level(AV_LOG_QUIET);  // what goes wrong is thrown
    constexpr int pieceSize = 32 * 1024;
    auto* piece = static_cast<unsigned char*>(av_malloc(pieceSize));
    io = avio_alloc_context(piece, pieceSize, isWritten, this, Read, Write, Seek);
    if (!io) throw std::bad_alloc();
}

Memory::~Memory() {
    av_freep(&io->buffer);
    avio_context_free(&io);
}

int Memory::Read(void* self, uint8_t* into, int size) {
    auto& [bytes, io, place] = *static_cast<Memory*>(self);
    const size_t count = std::min(size_t(size), bytes.size() - std::min(place, bytes.size()));
    if (count == 0) return AVERROR_EOF;
    std::memcpy(into, bytes.data() + place, count);
    place += count;
    return int(count);
}

int Memory::Write(void* self, auto* from, int size) {
    auto& [bytes, io, place] = *static_cast<Memory*>(self);
    bytes.resize(std::max(bytes.size(), place + size_t(size)));
    std::memcpy(bytes.data() + place, from, size_t(size));
    place += size_t(size);
    return size;
}

int64_t Memory::Seek(void* self, int64_t offset, int from) {
    auto& [bytes, io, place] = *static_cast<Memory*>(self);
    from &= ~AVSEEK_FORCE;
    if (from == AVSEEK_SIZE) return int64_t(bytes.size());
    if (from == SEEK_CUR) offset += int64_t(place);
    if (from == SEEK_END) offset += int64_t(bytes.size());
    if (offset < 0) return AVERROR(EINVAL);
    place = size_t(offset);
    return offset;
}

}  // namespace Libav
