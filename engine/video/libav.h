#pragma once
// What reading and writing films share. For the sources of this folder alone.
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include <memory>
#include <string>

namespace Libav {

struct Free {
    void operator()(AVCodecContext* codec) const { avcodec_free_context(&codec); }
    void operator()(AVFrame* frame) const { av_frame_free(&frame); }
    void operator()(AVPacket* packet) const { av_packet_free(&packet); }
    void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
};
template <class T>
using Own = std::unique_ptr<T, Free>;

// Throws std::runtime_error with these words when a call has failed.
int Check(int result, const char* words);

// How pictures are scaled. Quicker ways leave faint stripes on plain colours.
constexpr int evenly = SWS_AREA | SWS_ACCURATE_RND;

// A file that lies in memory.
class Memory {
public:
    Memory(std::string bytes, bool isWritten);
    ~Memory();
    Memory(const Memory&) = delete;

    std::string bytes;
    AVIOContext* io;

private:
    static int Read(void* self, uint8_t* into, int size);
    static int Write(void* self, auto* from, int size);  // bytes, const in newer versions of the library
    static int64_t Seek(void* self, int64_t offset, int from);

    size_t place = 0;
};

}  // namespace Libav
