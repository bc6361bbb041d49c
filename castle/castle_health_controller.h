#pragma once
#include "core/mono_singleton.h"

// How much of each castle still stands.
class CastleHealthController : public MonoSingleton<CastleHealthController> {
protected:
    void OnInitialized() override {}
};
