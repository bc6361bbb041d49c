#pragma once
#include "core/mono_singleton.h"

// The player's coins, wood, gems and wild cards. All changes pass through here.
class CurrencyController : public MonoSingleton<CurrencyController> {
protected:
    void OnInitialized() override {}
};
