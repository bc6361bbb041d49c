#include "sdk/publishing/media_downloads.h"

#include "engine/draw/jpeg.h"

namespace Mistvale {
namespace {

std::shared_ptr<Texture> ReadTexture(const std::string& bytes) {
    auto image = Image::ReadPng(bytes);
    if (!image) image = ReadJpeg(bytes);
    if (!image) throw std::runtime_error("it is no picture");
    return std::make_shared<Texture>(*image);
}

template <class T, class Read>
Task<HttpResponse<T>> Fetch(std::string url, Http::Headers headers, Read read) {
    auto file = co_await Http::Download(std::move(url), std::move(headers));
    HttpResponse<T> response;
    response.error = file.error;
    try {
        if (file.data) response.data = read(*file.data);
    } catch (const std::exception& problem) {
        response.error = std::string("Bad response from server: ") + problem.what();
    }
    co_return response;
}

}  // namespace

Task<HttpResponse<std::shared_ptr<Texture>>> GetTexture2D(std::string url, Http::Headers headers) {
    return Fetch<std::shared_ptr<Texture>>(std::move(url), std::move(headers), ReadTexture);
}

Task<HttpResponse<std::shared_ptr<const SoundClip>>> GetAudioClip(std::string url, Http::Headers headers) {
    return Fetch<std::shared_ptr<const SoundClip>>(std::move(url), std::move(headers), SoundClip::ReadWav);
}

}  // namespace Mistvale
