#pragma once
#include <functional>
#include <string>

#include "engine/base/class_state.h"
#include "engine/object/ref.h"

namespace Mistvale::IAA {

namespace Impl {
class AbstractRewardedVideoAd;
}

// Videos that players watch for a reward. One runs at a time: whoever asks for another
// meanwhile never hears back. Everybody else gets exactly one answer.
//
//     IAA::ShowRewardedVideoAd([](bool isWatched) { … }, [](int errorCode) { … }, "double_reward");
class IAA {
public:
    using OnClose = std::function<void(bool isWatched)>;
    using OnCount = std::function<void(int count)>;
    using OnError = std::function<void(int errorCode)>;
    enum Error { NoNetwork = -1, NoScreen = -2, NoVideos = 1002 };

    // For developers and tests: every video counts as watched at once.
    static inline ClassState<bool> IsDebugging;
    // Makes the video of this name. Set by the scene.
    static inline std::function<Ref<Impl::AbstractRewardedVideoAd>(const std::string& adUnitId)> make;

    // From now on videos that failed are loaded again.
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
};

}  // namespace Mistvale::IAA
