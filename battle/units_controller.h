#pragma once
#include "core/mono_singleton.h"

// The two rosters of a battle: who fights, who is chosen, who is left.
class UnitsController : public MonoSingleton<UnitsController> {
protected:
    void OnInitialized() override {}
};
