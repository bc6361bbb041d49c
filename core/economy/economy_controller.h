#pragma once
#include "core/mono_singleton.h"

// Scales rewards and prices to how far the player has come.
class EconomyController : public MonoSingleton<EconomyController> {
protected:
    void OnInitialized() override {}
};
