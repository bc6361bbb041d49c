#pragma once
#include "engine/base/class_state.h"
#include "sdk/ads/ad_family.h"

namespace Mistvale::IAA {

// Advertisements. Videos that players watch for a reward are the only ones that the game asks for:
//
//     IAA::ShowRewardedVideoAd([](bool isWatched) { … }, [](int errorCode) { … }, "double_reward");
//
// One runs at a time: whoever asks for another meanwhile never hears back. Everybody else gets exactly one answer.
class IAA {
public:
    using OnClose = std::function<void(bool isWatched)>;
    using OnCount = std::function<void(int count)>;
    using OnError = std::function<void(int errorCode)>;
    enum Error { NoNetwork = -1, NoScreen = -2, NoVideos = 1002 };

    // Placeholders take the place of the device's advertisements: for developers.
    static inline ClassState<bool> IsDebugging;
    static inline AdFamily device, placeholders;
    static void EnableDebugging(bool isOn = true);
    static AdFamily& Family() { return *IsDebugging ? placeholders : device; }

    // From now on what failed is loaded again.
    static void Init();

    // The label says in reports what the reward is; the unit's label chooses the video. Without
    // an onError a failure counts as not watched.
    static void ShowRewardedVideoAd(OnClose onClose, OnError onError, const std::string& label = "",
                                    const std::string& unitIdLabel = "", bool showLoading = true);
    // Counts on this device how often a video was watched to its end for this label.
    static void ShowRewardedVideoAdWithCount(OnCount onClose, OnError onError, const std::string& label = "",
                                             const std::string& unitIdLabel = "", bool showLoading = true);
    static void ClearRewardedVideoCount(const std::string& label);

    static bool IsRewardedVideoAvailable() { return true; }
    static bool IsRewardedVideoError();
    // Each kind is made when it is first shown.
    static bool RewardedVideoAdExists() { return bool(Family().rewardedVideo); }
    static bool InterstitialAdExists() { return bool(Family().interstitial); }
    static bool BannerAdExists() { return bool(Family().banner); }
    static bool CustomAdExists(const std::string& label) { return bool(Family().customs[label]); }

    // Until it is closed, and for 30 seconds at most, nobody gets a video for a reward. Where there is none to show, it
    // counts as closed at once.
    static void ShowInterstitialAd(std::function<void()> onClose, std::function<void()> onError = {},
                                   const std::string& label = "");
    static bool IsInterstitialShown();
    static bool IsInterstitialAdError() { return Family().interstitial && Family().interstitial->IsError; }

    // At the lower edge of the screen. It keeps the size that it was first shown with.
    static void ShowBannerAd(BannerAdSize size);
    static void HideBannerAd();

    // Those of the game's own shape, by their labels in the settings. One stays where it was first shown.
    static void ShowCustomAd(const std::string& label, Vec2 corner);
    static void HideCustomAd(const std::string& label);
    static void HideAllCustomAds();
};

}  // namespace Mistvale::IAA
