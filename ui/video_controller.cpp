#include "ui/video_controller.h"

#include "engine/base/log.h"
#include "engine/ui/image_view.h"
#include "engine/video/video_player.h"

void VideoController::OnWoken() {
    Instance = this;
    player = Object()->Add<VideoPlayer>();
    player->onPrepared.Add(this, &VideoController::OnPrepared);
    player->onError.Add(this, &VideoController::OnError);
}

void VideoController::PlayNetworkVideo(const std::string& id, bool loop) {
    if (id.empty()) return Log::Info("视频路径为空");
    ShowImage(false);
    player->url = AddressOf(id);
    player->isLooping = loop;
    Log::Info("播放视频:" + player->url);
    player->Prepare();
}

void VideoController::StopVideo() {
    player->Stop();
    ShowImage(false);
}

void VideoController::OnPrepared() {
    if (targetRawImage) targetRawImage->SetSprite(Sprite::Of(player->Picture()));
    ShowImage(true);
    player->Play();
    onShown();
}

void VideoController::OnError(const std::string& message) { Log::Info("播放失败：" + message); }

void VideoController::ShowImage(bool isShown) {
    if (targetRawImage) targetRawImage->Object()->SetActive(isShown);
}
