#pragma once
#include "core/mono_singleton.h"

// Finds an opponent of about the player's rank.
class MatchMakingController : public MonoSingleton<MatchMakingController> {
protected:
    void OnInitialized() override {}
};
