#pragma once
#include <functional>

#include "engine/data/record.h"
#include "engine/object/task.h"

namespace Mistvale {

// The settings of this build with the makers' services: who the app is, what is switched
// on, and free pairs that the game reads by key. They ship with the game; the debugging
// platform also fetches the service's copy while it starts.
class RemoteConfig {
public:
    struct CustomData {
        std::string key, value, remark;
        static void Fields(auto& field) {
            field("key", &CustomData::key)("value", &CustomData::value)("remark", &CustomData::remark);
        }
    };
    struct RewardedVideoAdConfig {
        std::string label, adUnitId;
        static void Fields(auto& field) {
            field("label", &RewardedVideoAdConfig::label)("adUnitId", &RewardedVideoAdConfig::adUnitId);
        }
    };
    // An advertisement of the game's own shape: one picture, a row or column of them, or a wall.
    struct CustomAdIdConfig {
        enum class CustomAdType { Single = 0, Multiple = 1, Matrix = 2 };
        friend constexpr CustomAdType LastNamed(CustomAdType) { return CustomAdType::Matrix; }
        enum class MultipleCustomAdDirection { Horizontal = 0, Vertical = 1 };
        friend constexpr MultipleCustomAdDirection LastNamed(MultipleCustomAdDirection) {
            return MultipleCustomAdDirection::Vertical;
        }
        std::string label, adUnitId;
        CustomAdType type = CustomAdType::Single;
        MultipleCustomAdDirection direction = MultipleCustomAdDirection::Horizontal;
        int rows = 1, columns = 1;
        static void Fields(auto& field) {
            field("label", &CustomAdIdConfig::label)("adUnitId", &CustomAdIdConfig::adUnitId);
            field("type", &CustomAdIdConfig::type)("direction", &CustomAdIdConfig::direction);
            field("rows", &CustomAdIdConfig::rows)("columns", &CustomAdIdConfig::columns);
        }
    };
    struct AdIdConfig {
        std::vector<std::string> rewardedVideoAdIds;
        std::vector<RewardedVideoAdConfig> rewardedVideoAdConfigs;
        std::vector<CustomAdIdConfig> customAdIds;
        std::string interstitialAdId, bannerId;
        static void Fields(auto& field) {
            field("rewardedVideoAdIds", &AdIdConfig::rewardedVideoAdIds);
            field("rewardedVideoAdConfigs", &AdIdConfig::rewardedVideoAdConfigs);
            field("interstitialAdId", &AdIdConfig::interstitialAdId)("bannerId", &AdIdConfig::bannerId);
            field("customAdIds", &AdIdConfig::customAdIds);
        }
    };

    // How the outside analytics vendor is spoken to.
    struct GravityEngineConfig {
        std::string accessToken;
        bool autoTrack = false, debug = false;
        static void Fields(auto& field) {
            field("accessToken", &GravityEngineConfig::accessToken)("autoTrack", &GravityEngineConfig::autoTrack);
            field("debug", &GravityEngineConfig::debug);
        }
    };

    // Only of the built-in settings.
    std::string projectGroup;  // as ProjectGroup calls it
    bool forceLoadRemote = false;
    int autoRetryCount = 3;

    std::string appId, appName, fallbackAppVersion;
    AdIdConfig adIdConfig;
    bool forceLogin = false, disableDebuggingFeatures = false, enableAliyunTrack = true;
    int logLevel = 0, exchangeRate = 100;
    std::vector<CustomData> customData;

    // All of the makers' games have these settings. This one carries them for whoever asks, and goes by none.
    std::string reviewAppVersion, offerId, paymentImageUrl, corpId, customerServiceUrl;
    bool isUnderReview = false, forceTrueShare = false;
    bool enableGravityTrack = true, enableClientTracking = true, enableZephraMiniPayTrack = true;
    float bannerAdDelay = 0, customAdDelay = 0, pullBackDelay = 0, trackRate = 1;
    std::vector<std::string> shareTemplateIds, shareTitles, shareImageUrls;
    GravityEngineConfig gravity;

    static void Fields(auto& field) {
        field("projectGroup", &RemoteConfig::projectGroup)("forceLoadRemote", &RemoteConfig::forceLoadRemote);
        field("autoRetryCount", &RemoteConfig::autoRetryCount)("appId", &RemoteConfig::appId);
        field("appName", &RemoteConfig::appName)("fallbackAppVersion", &RemoteConfig::fallbackAppVersion);
        field("adIdConfig", &RemoteConfig::adIdConfig)("forceLogin", &RemoteConfig::forceLogin);
        field("disableDebuggingFeatures", &RemoteConfig::disableDebuggingFeatures);
        field("enableAliyunTrack", &RemoteConfig::enableAliyunTrack)("logLevel", &RemoteConfig::logLevel);
        field("exchangeRate", &RemoteConfig::exchangeRate)("customData", &RemoteConfig::customData);
        field("reviewAppVersion", &RemoteConfig::reviewAppVersion)("offerId", &RemoteConfig::offerId);
        field("paymentImageUrl", &RemoteConfig::paymentImageUrl)("corpId", &RemoteConfig::corpId);
        field("customerServiceUrl", &RemoteConfig::customerServiceUrl)("isUnderReview", &RemoteConfig::isUnderReview);
        field("forceTrueShare", &RemoteConfig::forceTrueShare)("enableGravityTrack", &RemoteConfig::enableGravityTrack);
        field("enableClientTracking", &RemoteConfig::enableClientTracking);
        field("enableZephraMiniPayTrack", &RemoteConfig::enableZephraMiniPayTrack);
        field("bannerAdDelay", &RemoteConfig::bannerAdDelay)("customAdDelay", &RemoteConfig::customAdDelay);
        field("pullBackDelay", &RemoteConfig::pullBackDelay)("trackRate", &RemoteConfig::trackRate);
        field("shareTemplateIds", &RemoteConfig::shareTemplateIds)("shareTitles", &RemoteConfig::shareTitles);
        field("shareImageUrls", &RemoteConfig::shareImageUrls)("gravity", &RemoteConfig::gravity);
    }
    void Check() const;  // the service refuses whoever has no appId

    // Read from content/config/remote_config.json on first use.
    static RemoteConfig& Instance();

    // A missing key, or a number that is none, gives the default. Any present text but "1"
    // and "true" is false.
    bool HasCustomData(std::string_view key) const { return FindCustom(key); }
    std::string GetCustomString(std::string_view key, std::string_view absent = "") const;
    int GetCustomInt(std::string_view key, int absent = 0) const;
    int64_t GetCustomLong(std::string_view key, int64_t absent = 0) const;
    float GetCustomFloat(std::string_view key, float absent = 0) const;
    bool GetCustomBool(std::string_view key, bool absent = false) const;

    // Where reports go to. Those of a build that is no house's own don't lie among the players'.
    std::string LogStoreUrl() const;
    // Where the service's copy of these settings is.
    std::string CdnUrl() const;

    // Fetches the service's copy and takes it over. If that fails the built-in settings stay,
    // unless they say that the game must not go on without it.
    Task<bool> Load();
    // Called when the game must not go on without it, and a round of tries has failed. The next
    // round then waits for ContinueReLoadRemoteConfig, which may be called right away.
    static inline std::function<void(RemoteConfig&)> LoadFailSuspend;
    void ContinueReLoadRemoteConfig() { reLoadRemoteContinue = true; }
    // Takes over what a copy says. What is missing in it has its default again, but for the
    // lists of advertisements and of what is shared.
    void Apply(const std::string& text);

private:
    const std::string* FindCustom(std::string_view key) const;
    Task<bool> LoadOnce();
    Task<bool> LoadFrom(std::string url);

    bool reLoadRemoteContinue = false;
};

}  // namespace Mistvale
