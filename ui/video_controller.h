#pragma once
#include "ui/url_video_controller.h"

// Shows the makers' short films of units, one at a time.
class VideoController : public URLVideoController {
public:
    static inline Ref<VideoController> Instance;

    std::string VideoURL;  // what comes before a film's name; set by the scene

    void PlayNetworkVideo(const std::string& id, bool loop = true);
    std::string AddressOf(const std::string& id) const { return VideoURL + id + ".mp4"; }

    void OnWoken() override;
};
