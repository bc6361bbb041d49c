#pragma once
#include "core/mono_singleton.h"

// Videos that are paid for with rewards.
class RewardedAdController : public MonoSingleton<RewardedAdController> {
protected:
    void OnInitialized() override {}
};
