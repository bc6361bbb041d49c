#pragma once
#include "core/mono_singleton.h"

// Chests for the first wins of a day.
class DailyWinRewardsController : public MonoSingleton<DailyWinRewardsController> {
protected:
    void OnInitialized() override {}
};
