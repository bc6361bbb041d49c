#pragma once

#include "engine/base/class_state.h"
#include "sdk/abstract_implementation.h"
#include "sdk/cloud_storage.h"

namespace Mistvale {

// The one door to the SDK: it starts it once, and gives the platform behind it.
//
//     co_await Mistvale::MV::Init();
//     Mistvale::MV::Platform().ShowToast("…");
class MV {
public:
    // A second call ends at once, also while the first one still runs; after a failure it
    // may be tried again.
    static Task<> Init();
    static bool IsInitialized();
    // At once when the SDK has started, else as soon as it has, in the order of the calls.
    static void OnInitialize(Impl::Handler handler);

    static Impl::AbstractImplementation& Platform();
    // Passes words on to friends. The makers learn by the label what was shared, and whether it was.
    static void Share(const std::string& title, const std::string& label, Impl::Handler onSuccess,
                      Impl::Handler onFail);
    // Whoever plays on a card of the host's feed sees no menu yet.
    static bool IsOnFeedCard() { return IsInitialized() && Platform().IsOnFeedCard(); }
    // Every video for a reward counts as watched, and none is shown. Only developers have it so.
    static inline ClassState<bool> ShouldRemoveAds;
    // What costs money is never paid by looking at advertisements.
    static constexpr bool UseAdPurchaseLogic = false;
    static std::string UserId();  // of this device
    static CloudStorage::Player Player() { return {Platform().AppId, Platform().OpenId.Get()}; }

    // 1, 0 or -1. The shorter version is filled up in front: 1.2 is below 1.2.0.
    static int CompareVersion(const std::string& a, const std::string& b);
};

}  // namespace Mistvale
