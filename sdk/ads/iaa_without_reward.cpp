// Advertisements that bring no reward. The game asks for none of them.
#include <algorithm>

#include "engine/base/log.h"
#include "engine/object/scene.h"
#include "sdk/ads/iaa.h"
#include "sdk/analytics/analytics.h"
#include "sdk/remote_config.h"

namespace Mistvale::IAA {
namespace {

constexpr double longestInterstitial = 30;  // seconds for which it holds up others

struct Interstitial {
    std::function<void()> onClose, onError;
    std::string label;
    double busyUntil = 0;
};
ClassState<Interstitial> current;

void OnInterstitialAdClose() {
    Log::Info("[MV.IAA] OnInterstitialAdClose");
    const auto closed = std::exchange(*current, {});
    Analytics::LogInterstitialClose(closed.label);
    if (closed.onClose) closed.onClose();
}

void OnInterstitialAdError(int code) {
    Log::Warning("[MV.IAA] OnInterstitialAdError " + std::to_string(code));
    const auto failed = std::exchange(*current, {});
    Analytics::LogInterstitialError(failed.label, code);
    if (failed.onError) failed.onError();
}

Ref<Impl::AbstractInterstitialAd> InterstitialOf(AdFamily& family) {
    const std::string& id = RemoteConfig::Instance().adIdConfig.interstitialAdId;
    if (family.interstitial || id.empty() || !family.makeInterstitial) return family.interstitial;
    auto made = family.interstitial = family.makeInterstitial(id);
    Scene::KeepThroughLoads(made->Object());
    made->AdUnitId = id;
    made->onClose = OnInterstitialAdClose;
    made->onError = OnInterstitialAdError;
    return made;
}

bool IsCustomAdKnown(const std::string& label) {
    const auto& known = RemoteConfig::Instance().adIdConfig.customAdIds;
    return std::ranges::find(known, label, &RemoteConfig::CustomAdIdConfig::label) != known.end();
}

}  // namespace

void IAA::ShowInterstitialAd(std::function<void()> onClose, std::function<void()> onError, const std::string& label) {
    *current = {std::move(onClose), std::move(onError), label, Time::Now() + longestInterstitial};
    auto interstitial = InterstitialOf(Family());
    if (!interstitial || interstitial->IsError) {
        Log::Info(interstitial ? "[MV.IAA] ShowInterstitialAd return because IsError"
                               : "[MV.IAA] There is no interstitial ad to show.");
        return OnInterstitialAdClose();
    }
    Analytics::LogInterstitialShow(label);
    interstitial->Show();
}

bool IAA::IsInterstitialShown() { return Time::Now() < current->busyUntil; }

void IAA::ShowBannerAd(BannerAdSize size) {
    auto& banner = Family().banner;
    if (!banner && Family().makeBanner && !RemoteConfig::Instance().adIdConfig.bannerId.empty()) {
        banner = Family().makeBanner(size);
        Scene::KeepThroughLoads(banner->Object());
    }
    if (banner) banner->Show();
}

void IAA::HideBannerAd() {
    if (auto banner = Family().banner) banner->Hide();
}

void IAA::ShowCustomAd(const std::string& label, Vec2 corner) {
    if (!IsCustomAdKnown(label) || !Family().makeCustom) return;
    auto& ad = Family().customs[label];
    if (!ad) {
        ad = Family().makeCustom(label, corner);
        Scene::KeepThroughLoads(ad->Object());
    }
    ad->Show();
}

void IAA::HideCustomAd(const std::string& label) {
    if (auto ad = Family().customs[label]) ad->Hide();
}

void IAA::HideAllCustomAds() {
    for (AdFamily* family : {&device, &placeholders})
        for (auto& [label, ad] : family->customs)
            if (ad) ad->Hide();
}

}  // namespace Mistvale::IAA
