#pragma once
#include "sdk/ads/abstract_rewarded_video_ad.h"
#include "sdk/ads/film.h"

namespace Mistvale::IAA::Impl {

// The desktop's video for a reward. One may leave the film at any time, but only its end brings the reward.
class FilmAd : public AbstractRewardedVideoAd {
public:
    static constexpr float Seconds = 6;

    // Set by the scene.
    Ref<Film> film;
    Ref<Label> message, collectText;
    Ref<SceneObject> leaveButton, collectButton;  // before the end, and after it

    void Load() override;
    void Show() override;
    void Leave();  // for both buttons
    void OnFrame() override;

private:
    bool IsOver() const { return elapsed >= Seconds; }
    void Refresh();

    float elapsed = 0;
};

}  // namespace Mistvale::IAA::Impl
