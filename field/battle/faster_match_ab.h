#pragma once
#include "core/game_settings.h"
#include "core/mono_singleton.h"

// Shortens matches for a test group of players.
class FasterMatchAB : public MonoSingleton<FasterMatchAB> {
public:
    bool abActive = false;
    float shootSpeed = 1.25f;  // of the game while a shot flies

protected:
    void OnInitialized() override { abActive = Ravelok::BattleSettings::GetConfig()->useFasterMatch; }
};
