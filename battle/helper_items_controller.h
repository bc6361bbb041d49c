#pragma once
#include "core/mono_singleton.h"

// The helper items on both castles in a battle. There are none yet: castles stand without cannons, shields or
// portals, and whoever asks learns so.
class HelperItemsController : public MonoSingleton<HelperItemsController> {
public:
    int aliveItemsPlayer = 0, aliveItemsEnemy = 0;

    // After a castle was built anew, or the player has chosen other items.
    void RebuildItems() {}
    // Draws the opponent's for the next match.
    void SetOpponentItems() {}

protected:
    void OnInitialized() override {}
};
