#pragma once
#include <string>
#include <vector>

#include "core/mono_singleton.h"

struct CardUsage {
    std::string id;
    int numOfUses = 0;
};

// Counts how often each of the player's units has fired in this battle.
class UnitsUsageTrackingController : public MonoSingleton<UnitsUsageTrackingController> {
public:
    std::vector<CardUsage> cardUsages;

    void IncreaseCardUsage(const std::string& id);
    int GetUsage(const std::string& id) const;
    void Reset() { cardUsages.clear(); }

protected:
    void OnInitialized() override { Reset(); }
};
