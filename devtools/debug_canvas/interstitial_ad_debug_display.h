#pragma once
#include "sdk/ads/abstract_interstitial_ad.h"

namespace Mistvale::DebugCanvas {

// Takes the place of an advertisement over the whole screen, until a developer closes it.
class InterstitialAdDebugDisplay : public IAA::Impl::AbstractInterstitialAd {
public:
    void Load() override { LastLoadTime = Time::UnscaledNow(); }
    void Show() override { Object()->SetActive(true); }
    void Close() {
        Object()->SetActive(false);
        onClose();
    }
};

}  // namespace Mistvale::DebugCanvas
