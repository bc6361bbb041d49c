#pragma once
#include "sdk/ads/abstract_interstitial_ad.h"
#include "sdk/ads/film.h"

namespace Mistvale::IAA::Impl {

// The same film without a reward: one looks as long as one likes.
class FilmInterstitial : public AbstractInterstitialAd {
public:
    Ref<Film> film;  // set by the scene

    // It lies on the disk already.
    void Load() override { LastLoadTime = Time::UnscaledNow(); }
    void Show() override { film->Play(); }
    void Leave() {
        if (!film->IsPlaying()) return;
        film->Stop();
        onClose();
    }
};

}  // namespace Mistvale::IAA::Impl
