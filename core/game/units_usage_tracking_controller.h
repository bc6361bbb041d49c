#pragma once
#include "core/mono_singleton.h"

// Counts which units the player fires.
class UnitsUsageTrackingController : public MonoSingleton<UnitsUsageTrackingController> {
protected:
    void OnInitialized() override {}
};
