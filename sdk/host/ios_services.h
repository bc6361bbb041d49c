#pragma once
#include <functional>
#include <optional>
#include <string>
#include <utility>

#include "engine/codec/hash.h"
#include "engine/data/json.h"

// What code that also runs on telephones of another make may ask for. None of it is here: questions have an answer with
// which the game goes on, and wishes pass unheard.

namespace GameCenterPlugin {

// Who the player is to the game centre there, and what proves it.
struct GameCenterIdentity {
    std::string playerId, teamPlayerId, gamePlayerId, alias;
    std::string publicKeyUrl, signature, salt;
    uint64_t timestamp = 0;
    std::string error;
    bool IsValid() const { return error.empty() && !playerId.empty(); }
};

struct GameCenterNative {
    static constexpr const char* Reason = "Game Center native plugin is only available on iOS device builds";

    static GameCenterIdentity GenerateIdentityVerificationSignature() {
        GameCenterIdentity nobody;
        nobody.error = Reason;
        return nobody;
    }
    static std::pair<bool, std::string> Authenticate() { return {false, Reason}; }
    static bool IsGameCenterAvailable() { return false; }
    static bool IsGameCenterAuthenticated() { return false; }
    static std::optional<std::string> GetGameCenterPlayerId() { return {}; }
    static std::optional<std::string> GetGameCenterTeamPlayerId() { return {}; }
    static std::optional<std::string> GetGameCenterGamePlayerId() { return {}; }
    static std::optional<std::string> GetGameCenterAlias() { return {}; }
};

}  // namespace GameCenterPlugin

namespace Mistvale {

struct IOSManager {
    using Properties = Json::Object;

    static void Init() {}
    static void IosDebugLog(const std::string&) {}
    static void ShowReview() {}
    static void ShowReviewOnce() {}
    static void ShowIosNetworkSetting() {}
    static void ShowIosFeedback() {}
    static void AudioSessionActive(bool) {}
    static void PreloadIOSAd() {}
    // The network is always taken as it is.
    static bool MatchNetworkState() { return true; }
    // Somebody else at every call.
    static void GetUserID(const std::function<void(const std::string&)>& callback) { callback(NewGuid()); }
    static std::string GetIOSDeviceId() { return NewGuid(); }

    // The analytics vendor has a way of its own there.
    static void TrackGravityCustomEvent(const std::string&, const Properties&) {}
    static void TrackIOSGravityPayEvent(int, const std::string&, const std::string&, const std::string&,
                                        const std::string&) {}
    static void SetGravityUserAttribute(const Properties&) {}
    static void SetOncekGravityUserAttribute(const Properties&) {}
    static void AppendGravityUserAttribute(const Properties&) {}
    static void UniqAppendGravityUserAttribute(const Properties&) {}
    static void IncrementkGravityUserAttribute(const std::string&, int) {}
    static void MaxGravityUserAttribute(const std::string&, double) {}
    static void MinGravityUserAttribute(const std::string&, double) {}
    static void UnsetGravityUserttribute(const std::string&) {}
    static void DeleteGravityUserAttribute() {}
};

// Pictures of reminders, which have to lie outside of the game there.
struct IOSStreamingAssetsPngCache {
    static void CacheAllPngs(const std::string& = "Notifications") {}
    static std::optional<std::string> GetCachedPngFileUrl(const std::string&, const std::string& = "Notifications") {
        return {};
    }
};

}  // namespace Mistvale
