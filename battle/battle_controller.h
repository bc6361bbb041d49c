#pragma once
#include "core/mono_singleton.h"

// The turns of a battle, from the first to the last.
class BattleController : public MonoSingleton<BattleController> {
protected:
    void OnInitialized() override {}
};
