#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/codec/hash.h"

// What code that also runs on telephones of another make may ask for. None of it is here.

namespace GameCenterPlugin {

// Who the player is to the game centre there.
struct GameCenterIdentity {
    std::string playerId, alias, error;
    bool IsValid() const { return error.empty() && !playerId.empty(); }
};

struct GameCenterNative {
    static GameCenterIdentity GenerateIdentityVerificationSignature() {
        return {.error = "Game Center native plugin is only available on iOS device builds"};
    }
    static bool IsGameCenterAvailable() { return false; }
    static bool IsGameCenterAuthenticated() { return false; }
};

}  // namespace GameCenterPlugin

namespace Mistvale {

struct IOSManager {
    // The network is always taken as it is.
    static bool MatchNetworkState() { return true; }
    // Somebody else at every call.
    static void GetUserID(const std::function<void(const std::string&)>& callback) { callback(NewGuid()); }
    static std::string GetIOSDeviceId() { return NewGuid(); }
};

}  // namespace Mistvale
