#pragma once
#include <vector>

#include "core/mono_singleton.h"

// Remembers, for those who bought the resources pack, the castle that they had then.
class ResourcesPackWinsController : public MonoSingleton<ResourcesPackWinsController> {
public:
    int maxFreeGames = 15;
    int freeGames = 0;
    float factor = 0;
    int castleSize = 0;
    std::vector<int> castleUpgrades;  // each block's level, counted from 0

    void DetectPurchase();

protected:
    void OnInitialized() override;
};
