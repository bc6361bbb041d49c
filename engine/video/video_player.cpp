#include "engine/video/video_player.h"

#include <stdexcept>

#include "engine/draw/texture.h"
#include "engine/net/web.h"
#include "engine/video/film.h"

namespace {

std::unique_ptr<Film> Read(WebReply reply) {
    if (!reply.error.empty()) throw std::runtime_error(reply.error);
    if (reply.status != 200) throw std::runtime_error("The server says " + std::to_string(reply.status));
    return std::make_unique<Film>(std::move(reply.body));
}

}  // namespace

VideoPlayer::VideoPlayer() = default;

VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::Prepare() {
    Stop();
    Load(wishes);
}

void VideoPlayer::Stop() {
    ++wishes;
    isPlaying = false;
    film.reset();
    picture.reset();
}

Task<> VideoPlayer::Load(int wish) {
    const WebRequest request{.url = url};
    WebReply reply = co_await Web::Send(request);
    if (wish != wishes) co_return;
    try {
        film = Read(std::move(reply));
    } catch (const std::exception& error) {
        co_return onError(error.what());
    }
    const Image& first = film->Picture();
    picture = std::make_shared<Texture>(first.width, first.height, Texture::Format::Bytes);
    picture->isOpaque = true;
    second = 0;
    Show();
    onPrepared();
}

void VideoPlayer::OnFrame() {
    if (!isPlaying || !film) return;
    second += Time::UnscaledDelta();
    if (second >= film->Seconds()) {
        if (!isLooping) {
            isPlaying = false;
            return;
        }
        film->Rewind();
        second = 0;
    }
    Show();
}

void VideoPlayer::Show() {
    if (film->Show(second)) picture->Fill(film->Picture());
}
