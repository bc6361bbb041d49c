#pragma once
#include "core/mono_singleton.h"

// The chests the player holds and what is in them.
class ChestController : public MonoSingleton<ChestController> {
protected:
    void OnInitialized() override {}
};
