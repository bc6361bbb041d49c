/*
 * Playing goes in two steps: PlayURL hides the picture and has the player prepare, and OnPrepared,
 * called by the player, shows the picture and starts the film. The player is made on waking, so
 * nothing may be played before that.
 */
#include "ui/url_video_controller.h"

#include "engine/base/log.h"
#include "engine/ui/image_view.h"
#include "engine/video/video_player.h"

void URLVideoController::OnWoken() {
    player = Object()->Add<VideoPlayer>();
    player->onPrepared.Add(this, &URLVideoController::OnPrepared);
    player->onError.Add(this, &URLVideoController::OnError);
}

void URLVideoController::PlayURL(const std::string& url, bool loop) {
    // Hidden until the new film is ready, so that the last one's picture does not linger. After an
    // error it stays hidden, as OnError only writes to the log.
    ShowImage(false);
    player->url = url;
    player->isLooping = loop;
    Log::Info("播放视频:" + url);
    player->Prepare();
}

void URLVideoController::StopVideo() {
    player->Stop();
    ShowImage(false);
}

void URLVideoController::OnPrepared() {
    if (targetRawImage) targetRawImage->SetSprite(Sprite::Of(player->Picture()));
    ShowImage(true);
    player->Play();
    onShown();
}

void URLVideoController::OnError(const std::string& message) { Log::Info("播放失败：" + message); }

void URLVideoController::ShowImage(bool isShown) {
    if (targetRawImage) targetRawImage->Object()->SetActive(isShown);
}
