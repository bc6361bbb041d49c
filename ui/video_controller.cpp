/*
 * Makes a film's address from its name and plays it; an empty name is only logged.
 */
#include "ui/video_controller.h"

#include "engine/base/log.h"

void VideoController::OnWoken() {
    // The base makes the player, without which PlayURL cannot work.
    URLVideoController::OnWoken();
    Instance = this;
}

void VideoController::PlayNetworkVideo(const std::string& id, bool loop) {
    if (id.empty()) return Log::Info("视频路径为空");
    PlayURL(AddressOf(id), loop);
}
