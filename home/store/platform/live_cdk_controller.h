#pragma once
#include <functional>
#include <string>

#include "core/persistent_singleton.h"
#include "engine/object/task.h"

// Fetches what a gift code brings. One may come along with the start of the game:
// `castles --gift CODE`.
class LiveCDKController : public PersistentSingleton<LiveCDKController> {
public:
    using Callback = std::function<void(bool isGranted)>;

    static inline std::string cdKey;  // of this start

    void OnStarted() override;
    // As often as it is asked, the start's own code is claimed once.
    void CheckLaunchLiveCDK();
    Task<> ReceiveReward(std::string code, Callback callback = {});

private:
    Routine ClaimInMenu();

    bool hasChecked = false;
};
