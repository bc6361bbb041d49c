#include "sdk/ads/iaa.h"

#include "core/localization/localization.h"
#include "engine/base/class_state.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/data/preferences.h"
#include "engine/object/scene.h"
#include "engine/object/scene_object.h"
#include "sdk/analytics/analytics.h"
#include "sdk/analytics/tracking.h"
#include "sdk/coroutine_runner.h"
#include "sdk/mv.h"
#include "sdk/publishing/loading_overlay.h"
#include "sdk/remote_config.h"

namespace Mistvale::IAA {
namespace {

constexpr double adLoadInterval = 1;  // seconds

// Who waits for the running video. A plain request has an onClose, a counting one an onCount.
struct Request {
    IAA::OnClose onClose;
    IAA::OnCount onCount;
    IAA::OnError onError;
    std::string label;
};

struct State {
    Request request;
    bool isShowing = false;
    std::string unitIdLabel;
    size_t unit = 0;  // where no label chooses one
    size_t errorsInARow = 0;
    RoutineHandle check;
};
ClassState<State> state;

auto& Units() { return RemoteConfig::Instance().adIdConfig.rewardedVideoAdConfigs; }

std::string CountKey(const std::string& label) { return "RV_COUNT_" + label; }

int Count(const std::string& label, bool isWatched) {
    Preferences& device = Preferences::Device();
    int count = device.GetInt(CountKey(label)) + isWatched;
    if (isWatched) device.SetInt(CountKey(label), count);
    return count;
}

void Answer(const Request& request, bool isWatched) {
    if (request.onCount)
        request.onCount(Count(request.label, isWatched));
    else if (request.onClose)
        request.onClose(isWatched);
}

// Whoever is answered may ask for the next video at once.
Request EndRequest() {
    LoadingUI::HideLoading();
    state->isShowing = false;
    return std::exchange(state->request, {});
}

void OnRewardedVideoClose(bool isWatched) {
    const Request request = EndRequest();
    Analytics::LogRvShow(request.label);
    Tracking::TrackKeyBehaviour();
    if (isWatched) Analytics::LogRvComplete(request.label);
    Answer(request, isWatched);
}

void OnRewardedVideoError(int code) {
    Log::Warning("[MV.IAA] Rewarded video ad error " + std::to_string(code));
    const Request request = EndRequest();
    Analytics::LogRvError(request.label, code);
    if (request.onError)
        request.onError(code);
    else if (request.onClose)
        request.onClose(false);
}

void CreateRewardedVideoAd(AdFamily& family, const std::string& adUnitId) {
    auto& video = family.rewardedVideo;
    if (video) Destroy(Ref<SceneObject>(video->Object()));
    video = family.makeRewardedVideo ? family.makeRewardedVideo(adUnitId) : nullptr;
    if (!video) return;
    Log::Info("[MV.IAA] CreateRewardedVideoAd: " + adUnitId);
    Scene::KeepThroughLoads(video->Object());
    video->AdUnitId = adUnitId;
    video->onClose = OnRewardedVideoClose;
    video->onError = OnRewardedVideoError;
}

std::string ChosenUnit() {
    for (const auto& unit : Units())
        if (unit.label == state->unitIdLabel) return unit.adUnitId;
    return Units()[state->unit % Units().size()].adUnitId;
}

// The next video takes the place of one that failed. Once all have failed, they get a second
// between their tries.
void CheckVideo() {
    const auto video = IAA::device.rewardedVideo;
    if (!video) return;
    if (!video->IsError) {
        state->errorsInARow = 0;
    } else if (++state->errorsInARow < Units().size()) {
        state->unit = (state->unit + 1) % Units().size();
        CreateRewardedVideoAd(IAA::device, Units()[state->unit].adUnitId);
        Log::Info("[MV.IAA] switch rewarded video ad id: " + std::to_string(state->unit));
    } else if (Time::UnscaledNow() - video->LastLoadTime > adLoadInterval) {
        video->Load();
    }
}

void CheckInterstitial() {
    const auto interstitial = IAA::device.interstitial;
    if (interstitial && interstitial->IsError && Time::UnscaledNow() - interstitial->LastLoadTime > adLoadInterval)
        interstitial->Load();
}

Routine Tick() {
    while (true) {
        CheckVideo();
        CheckInterstitial();
        co_await NextFrame();
    }
}

void Show(Request request, const std::string& unitIdLabel, bool showLoading) {
    if (IAA::IsInterstitialShown()) return;
    if (*MV::ShouldRemoveAds) return Answer(request, true);
    if (state->isShowing) return Log::Info("[MV.IAA] Already showing another rewarded video, doing nothing.");
    state->request = std::move(request);
    state->isShowing = true;
    if (MV::IsInitialized() && MV::Platform().NetWorkType == RuntimeNetWorkType::None) {
        OnRewardedVideoError(IAA::NoNetwork);
        return MV::Platform().ShowToast(Quillon::Distribution::Localization::GetTranslation("请您检查网络后重试"));
    }
    if (Units().empty()) {
        Log::Warning("[MV.IAA] No rewarded video ad ids, doing nothing.");
        return OnRewardedVideoError(IAA::NoVideos);
    }
    Analytics::LogRvRequest(state->request.label);
    AdFamily& family = IAA::Family();
    if (!family.rewardedVideo || unitIdLabel != state->unitIdLabel) {
        state->unitIdLabel = unitIdLabel;
        CreateRewardedVideoAd(family, ChosenUnit());
    }
    const auto video = family.rewardedVideo;
    if (!video) return OnRewardedVideoError(IAA::NoScreen);
    if (showLoading) LoadingUI::ShowLoading();
    video->Show();
}

}  // namespace

void IAA::Init() {
    if (!state->check.IsRunning()) state->check = CoroutineRunner::StartCoroutine(Tick());
}

void IAA::EnableDebugging(bool isOn) {
    *IsDebugging = isOn;
    Log::Info(Format("[MV.IAA] EnableDebugging: isDebugging = {0}", isOn));
}

void IAA::ShowRewardedVideoAd(OnClose onClose, OnError onError, const std::string& label,
                              const std::string& unitIdLabel, bool showLoading) {
    Log::Info("[MV.IAA] ShowRewardedVideoAd: " + label);
    Show({std::move(onClose), {}, std::move(onError), label}, unitIdLabel, showLoading);
}

void IAA::ShowRewardedVideoAdWithCount(OnCount onClose, OnError onError, const std::string& label,
                                       const std::string& unitIdLabel, bool showLoading) {
    Log::Info("[MV.IAA] ShowRewardedVideoAdWithCount: " + label);
    Show({{}, std::move(onClose), std::move(onError), label}, unitIdLabel, showLoading);
}

void IAA::ClearRewardedVideoCount(const std::string& label) { Preferences::Device().Delete(CountKey(label)); }

bool IAA::IsRewardedVideoError() { return Family().rewardedVideo && Family().rewardedVideo->IsError; }

}  // namespace Mistvale::IAA
