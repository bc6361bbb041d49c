#pragma once
#include <functional>
#include <map>
#include <string>

#include "engine/math/vector.h"
#include "sdk/ads/abstract_display_ad.h"
#include "sdk/ads/abstract_interstitial_ad.h"
#include "sdk/ads/abstract_rewarded_video_ad.h"

namespace Mistvale::IAA {

enum class BannerAdSize { MaxSizeBanner, MinSizeBanner };

// Whose advertisements are shown: the device's, or the placeholders that developers close by hand. It keeps one of each
// kind, and never shows a kind that it can't make.
struct AdFamily {
    // Set by the scene.
    std::function<Ref<Impl::AbstractRewardedVideoAd>(const std::string& adUnitId)> makeRewardedVideo;
    std::function<Ref<Impl::AbstractInterstitialAd>(const std::string& adUnitId)> makeInterstitial;
    std::function<Ref<Impl::AbstractDisplayAd>(BannerAdSize size)> makeBanner;
    // Its upper left corner is given in pixels.
    std::function<Ref<Impl::AbstractDisplayAd>(const std::string& label, Vec2 corner)> makeCustom;

    Ref<Impl::AbstractRewardedVideoAd> rewardedVideo;
    Ref<Impl::AbstractInterstitialAd> interstitial;
    Ref<Impl::AbstractDisplayAd> banner;
    std::map<std::string, Ref<Impl::AbstractDisplayAd>> customs;  // by their labels
};

}  // namespace Mistvale::IAA
