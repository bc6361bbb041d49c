#pragma once
#include "core/mono_singleton.h"

// Rewards for coming back day after day.
class LoginStreakController : public MonoSingleton<LoginStreakController> {
protected:
    void OnInitialized() override {}
};
