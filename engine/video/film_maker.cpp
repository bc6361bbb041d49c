#include "engine/video/film_maker.h"

#include <cmath>
#include <stdexcept>

#include "engine/video/libav.h"

using Libav::Check;
using Libav::Own;

namespace {

constexpr AVRational milliseconds{1, 1000};
constexpr int fineness = 4;  // from 1, the finest, to 31
constexpr int picturesBetweenWholeOnes = 48;

}  // namespace

struct FilmMaker::Insides {
    ~Insides() { avformat_free_context(format); }

    void Open(int width, int height);
    // Without a picture, those that wait are written.
    void Write(const AVFrame* frame);

    Libav::Memory file{"", true};
    AVFormatContext* format = nullptr;
    Own<AVCodecContext> codec;
    Own<AVPacket> packet{av_packet_alloc()};
    Own<AVFrame> frame{av_frame_alloc()};
    Own<SwsContext> painter;
};

void FilmMaker::Insides::Open(int width, int height) {
    const AVCodec* encoder = avcodec_find_encoder(AV_CODEC_ID_MPEG4);
    if (!encoder) throw std::runtime_error("Films can't be made here");
    codec.reset(avcodec_alloc_context3(encoder));
    codec->width = frame->width = width;
    codec->height = frame->height = height;
    codec->pix_fmt = AV_PIX_FMT_YUV420P;
    frame->format = AV_PIX_FMT_YUV420P;
    codec->time_base = milliseconds;
    codec->gop_size = picturesBetweenWholeOnes;
    codec->flags |= AV_CODEC_FLAG_QSCALE | AV_CODEC_FLAG_GLOBAL_HEADER;
    codec->global_quality = FF_QP2LAMBDA * fineness;
    Check(avcodec_open2(codec.get(), encoder, nullptr), "A film can't be made");
    Check(av_frame_get_buffer(frame.get(), 0), "A film can't be made");

    Check(avformat_alloc_output_context2(&format, nullptr, "mp4", nullptr), "A film can't be written");
    format->pb = file.io;
    AVStream* stream = avformat_new_stream(format, nullptr);
    stream->time_base = milliseconds;
    Check(avcodec_parameters_from_context(stream->codecpar, codec.get()), "A film can't be written");
    Check(avformat_write_header(format, nullptr), "A film can't be written");
}

void FilmMaker::Insides::Write(const AVFrame* picture) {
    Check(avcodec_send_frame(codec.get(), picture), "A picture doesn't fit into the film");
    while (avcodec_receive_packet(codec.get(), packet.get()) == 0) {
        av_packet_rescale_ts(packet.get(), milliseconds, format->streams[0]->time_base);
        Check(av_write_frame(format, packet.get()), "A film can't be written");
        av_packet_unref(packet.get());
    }
}

FilmMaker::FilmMaker(int width, int height) : insides(std::make_unique<Insides>()) { insides->Open(width, height); }

FilmMaker::~FilmMaker() = default;

void FilmMaker::Add(const Image& picture, double second) {
    AVFrame& frame = *insides->frame;
    Check(av_frame_make_writable(&frame), "A film can't be made");
    insides->painter.reset(sws_getCachedContext(insides->painter.release(), picture.width, picture.height,
                                                AV_PIX_FMT_RGBA, frame.width, frame.height, AV_PIX_FMT_YUV420P,
                                                Libav::evenly, nullptr, nullptr, nullptr));
    const uint8_t* const rows[] = {reinterpret_cast<const uint8_t*>(picture.pixels.data())};
    const int rowSize[] = {picture.width * int(sizeof(Color32))};
    sws_scale(insides->painter.get(), rows, rowSize, 0, picture.height, frame.data, frame.linesize);
    frame.pts = std::llround(second * 1000);
    insides->Write(&frame);
}

std::string FilmMaker::Finish() {
    insides->Write(nullptr);
    Check(av_write_trailer(insides->format), "A film can't be written");
    avio_flush(insides->file.io);
    return std::move(insides->file.bytes);
}
