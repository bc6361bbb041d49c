#pragma once
#include "core/mono_singleton.h"

// The players near the player on the global list.
class LeaderboardController : public MonoSingleton<LeaderboardController> {
protected:
    void OnInitialized() override {}
};
