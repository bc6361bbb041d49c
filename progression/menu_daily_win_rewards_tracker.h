#pragma once
#include "core/mono_singleton.h"

// Shows in the menu how near the next daily chest is.
class MenuDailyWinRewardsTracker : public MonoSingleton<MenuDailyWinRewardsTracker> {
protected:
    void OnInitialized() override {}
};
