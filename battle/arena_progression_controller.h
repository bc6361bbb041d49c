#pragma once
#include "core/mono_singleton.h"

// The player's trophies and the arena they lead to.
class ArenaProgressionController : public MonoSingleton<ArenaProgressionController> {
protected:
    void OnInitialized() override {}
};
