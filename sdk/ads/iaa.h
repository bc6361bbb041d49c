#pragma once
#include <functional>
#include <string>

namespace Mistvale::IAA {

// Videos that players watch for a reward. A desktop has none; a developer may pretend that
// each was watched.
class IAA {
public:
    static constexpr int NoVideo = -1;
    static inline bool IsDebugging = false;

    static void ShowRewardedVideoAd(const std::function<void(bool isWatched)>& onClose,
                                    const std::function<void(int errorCode)>& onError, const std::string& = "",
                                    const std::string& = "", bool = true) {
        if (IsDebugging) return onClose(true);
        if (onError) onError(NoVideo);
    }
};

}  // namespace Mistvale::IAA
