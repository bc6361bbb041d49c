#pragma once
#include "core/mono_singleton.h"

// The player's rank among all.
class RankController : public MonoSingleton<RankController> {
protected:
    void OnInitialized() override {}
};
