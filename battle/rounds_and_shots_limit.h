#pragma once
#include "core/mono_singleton.h"

// Ends a battle that goes on for too long.
class RoundsAndShotsLimit : public MonoSingleton<RoundsAndShotsLimit> {
protected:
    void OnInitialized() override {}
};
