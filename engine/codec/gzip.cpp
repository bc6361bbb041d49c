#include "engine/codec/gzip.h"

#include <zlib.h>

#include <stdexcept>

namespace {

constexpr int gzipFormat = 15 + 16;  // the largest window, and gzip's header

z_stream StreamOver(std::string_view bytes) {
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    return stream;
}

}  // namespace

std::string Gzip(std::string_view bytes) {
    z_stream stream = StreamOver(bytes);
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, gzipFormat, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::runtime_error("No compression");
    std::string packed(deflateBound(&stream, uLong(bytes.size())), '\0');
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = uInt(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::optional<std::string> Gunzip(std::string_view bytes, size_t limit) {
    z_stream stream = StreamOver(bytes);
    if (inflateInit2(&stream, gzipFormat) != Z_OK) throw std::runtime_error("No decompression");
    std::string text;
    char block[4096];
    int result = Z_OK;
    while (result == Z_OK && text.size() <= limit) {
        stream.next_out = reinterpret_cast<Bytef*>(block);
        stream.avail_out = sizeof(block);
        result = inflate(&stream, Z_NO_FLUSH);
        text.append(block, sizeof(block) - stream.avail_out);
    }
    inflateEnd(&stream);
    if (result != Z_STREAM_END || text.size() > limit) return std::nullopt;
    return text;
}
