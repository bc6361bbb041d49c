#pragma once
#include "sdk/ads/abstract_rewarded_video_ad.h"

namespace Mistvale::DebugCanvas {

// Takes the place of a video for a reward: a developer says how it ended.
class RewardedVideoAdDebugDisplay : public IAA::Impl::AbstractRewardedVideoAd {
public:
    void Load() override { LastLoadTime = Time::UnscaledNow(); }
    void Show() override { Object()->SetActive(true); }

    // For its buttons.
    void Complete() { End(true); }
    void Cancel() { End(false); }

private:
    // Whoever hears it may ask for the next one at once.
    void End(bool isWatched) {
        Object()->SetActive(false);
        onClose(isWatched);
    }
};

}  // namespace Mistvale::DebugCanvas
