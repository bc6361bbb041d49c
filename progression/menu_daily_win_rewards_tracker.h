#pragma once
#include "core/mono_singleton.h"

// Shows in the menu how near the next daily chest is.
class MenuDailyWinRewardsTracker : public MonoSingleton<MenuDailyWinRewardsTracker> {
public:
    bool allRewardsLocked = false;  // all of today's were taken

protected:
    void OnInitialized() override {}
};
