#pragma once
#include "core/mono_singleton.h"

// The classic opponent: picks a target, misses as well as it should, and fires.
class EnemyAimController : public MonoSingleton<EnemyAimController> {
protected:
    void OnInitialized() override {}
};
