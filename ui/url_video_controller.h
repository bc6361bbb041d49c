#pragma once
#include <string>

#include "engine/object/component.h"

class ImageView;
class VideoPlayer;

// Plays a film from the web in a picture. Where there is none, the picture stays hidden.
class URLVideoController : public Component {
public:
    Ref<ImageView> targetRawImage;  // set by the scene

    Event<> onShown;

    void PlayURL(const std::string& url, bool loop = true);
    void StopVideo();

    void OnWoken() override;

private:
    void OnPrepared();
    void OnError(const std::string& message);
    void ShowImage(bool isShown);

    Ref<VideoPlayer> player;
};
