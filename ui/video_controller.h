#pragma once
#include <string>

#include "engine/object/component.h"

class ImageView;
class VideoPlayer;

// Shows the makers' short films of units, one at a time. Where there is none, the picture stays hidden.
class VideoController : public Component {
public:
    static inline Ref<VideoController> Instance;

    // Set by the scene.
    std::string VideoURL;  // what comes before a film's name
    Ref<ImageView> targetRawImage;

    Event<> onShown;

    void PlayNetworkVideo(const std::string& id, bool loop = true);
    void StopVideo();
    std::string AddressOf(const std::string& id) const { return VideoURL + id + ".mp4"; }

    void OnWoken() override;

private:
    void OnPrepared();
    void OnError(const std::string& message);
    void ShowImage(bool isShown);

    Ref<VideoPlayer> player;
};
