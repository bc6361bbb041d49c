#include "engine/video/film.h"

#include <stdexcept>

#include "engine/video/libav.h"

using Libav::Check;
using Libav::Own;

struct Film::Insides {
    explicit Insides(std::string bytes) : file(std::move(bytes), false) {}
    ~Insides() { avformat_close_input(&format); }

    void Open();
    // Reads the next picture, if there is one.
    bool Advance();
    double TimeOfNext() const;
    void Paint();

    Libav::Memory file;
    AVFormatContext* format = nullptr;
    int track = 0;
    Own<AVCodecContext> codec;
    Own<AVPacket> packet{av_packet_alloc()};
    Own<AVFrame> shown{av_frame_alloc()}, next{av_frame_alloc()};
    bool hasNext = false;
    Own<SwsContext> painter;
    Image picture;
};

void Film::Insides::Open() {
    constexpr int largestSide = 4096;
    format = avformat_alloc_context();
    format->pb = file.io;
    Check(avformat_open_input(&format, "", av_find_input_format("mp4"), nullptr), "This is no film");
    Check(avformat_find_stream_info(format, nullptr), "This film can't be read");
    const AVCodec* decoder = nullptr;
    track = Check(av_find_best_stream(format, AVMEDIA_TYPE_VIDEO, -1, -1, &decoder, 0), "This film has no pictures");
    codec.reset(avcodec_alloc_context3(decoder));
    Check(avcodec_parameters_to_context(codec.get(), format->streams[track]->codecpar), "This film can't be shown");
    Check(avcodec_open2(codec.get(), decoder, nullptr), "This film can't be shown");
    if (codec->width < 1 || codec->height < 1 || codec->width > largestSide || codec->height > largestSide)
        throw std::runtime_error("This film is too large");
    picture = Image(codec->width, codec->height);
    hasNext = Advance();
    if (!hasNext) throw std::runtime_error("This film is empty");
}

bool Film::Insides::Advance() {
    while (true) {
        const int result = avcodec_receive_frame(codec.get(), next.get());
        if (result != AVERROR(EAGAIN)) return result == 0;
        const bool isAtEnd = av_read_frame(format, packet.get()) < 0;
        // What is damaged is left out.
        if (isAtEnd)
            avcodec_send_packet(codec.get(), nullptr);
        else if (packet->stream_index == track)
            avcodec_send_packet(codec.get(), packet.get());
        av_packet_unref(packet.get());
    }
}

double Film::Insides::TimeOfNext() const {
    const AVStream& stream = *format->streams[track];
    const int64_t first = stream.start_time == AV_NOPTS_VALUE ? 0 : stream.start_time;
    return double(next->best_effort_timestamp - first) * av_q2d(stream.time_base);
}

void Film::Insides::Paint() {
    painter.reset(sws_getCachedContext(painter.release(), shown->width, shown->height, AVPixelFormat(shown->format),
                                       picture.width, picture.height, AV_PIX_FMT_RGBA,
                                       Libav::evenly | SWS_FULL_CHR_H_INT, nullptr, nullptr, nullptr));
    if (!painter) return;
    uint8_t* const rows[] = {reinterpret_cast<uint8_t*>(picture.pixels.data())};
    const int rowSize[] = {picture.width * int(sizeof(Color32))};
    sws_scale(painter.get(), shown->data, shown->linesize, 0, shown->height, rows, rowSize);
}

Film::Film(std::string bytes) : insides(std::make_unique<Insides>(std::move(bytes))) { insides->Open(); }

Film::~Film() = default;

double Film::Seconds() const { return double(insides->format->duration) / AV_TIME_BASE; }

const Image& Film::Picture() const { return insides->picture; }

bool Film::Show(double second) {
    bool isNew = false;
    while (insides->hasNext && insides->TimeOfNext() <= second) {
        std::swap(insides->shown, insides->next);
        insides->hasNext = insides->Advance();
        isNew = true;
    }
    if (isNew) insides->Paint();
    return isNew;
}

void Film::Rewind() {
    av_seek_frame(insides->format, insides->track, 0, AVSEEK_FLAG_BACKWARD);
    avcodec_flush_buffers(insides->codec.get());
    insides->hasNext = insides->Advance();
}
