#pragma once
#include "sdk/ads/abstract_rewarded_video_ad.h"

class Camera;
class ImageView;
class Label;

namespace Mistvale::IAA::Impl {

// The desktop's video: a short film over the whole screen, which the game's own soldiers play.
// One may leave at any time, but only its end brings the reward.
class FilmAd : public AbstractRewardedVideoAd {
public:
    static constexpr float Seconds = 6;

    // Set by the scene.
    std::function<Ref<Camera>()> makeStage;  // everything to be seen stands below its camera
    Ref<ImageView> picture;
    Ref<Label> title, message, collectText;
    Ref<SceneObject> leaveButton, collectButton;  // before the end, and after it

    void Load() override;
    void Show() override;
    void Leave();  // for both buttons
    void OnFrame() override;

private:
    bool IsOver() const { return elapsed >= Seconds; }
    void Refresh();

    Ref<SceneObject> stage;
    float elapsed = 0;
};

}  // namespace Mistvale::IAA::Impl
