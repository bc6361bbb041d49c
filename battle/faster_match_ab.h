#pragma once
#include "core/mono_singleton.h"

// Shortens matches for a test group of players.
class FasterMatchAB : public MonoSingleton<FasterMatchAB> {
protected:
    void OnInitialized() override {}
};
