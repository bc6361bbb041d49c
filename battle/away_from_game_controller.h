#pragma once
#include "core/mono_singleton.h"

// Ends a battle that the player has left for too long.
class AwayFromGameController : public MonoSingleton<AwayFromGameController> {
protected:
    void OnInitialized() override {}
};
