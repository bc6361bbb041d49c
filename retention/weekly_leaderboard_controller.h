#pragma once
#include "core/mono_singleton.h"

// The week's race against players of the same rank.
class WeeklyLeaderboardController : public MonoSingleton<WeeklyLeaderboardController> {
protected:
    void OnInitialized() override {}
};
