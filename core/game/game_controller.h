#pragma once
#include "core/mono_singleton.h"

// The player's name and statistics, and which section of the game is on.
class GameController : public MonoSingleton<GameController> {
protected:
    void OnInitialized() override {}
};
