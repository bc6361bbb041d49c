#pragma once
#include "core/mono_singleton.h"

namespace Ravelok::HumanLikeBots {

// Sees which shots the ground stops.
class HumanLikeTerrainAnalyzer : public MonoSingleton<HumanLikeTerrainAnalyzer> {
protected:
    void OnInitialized() override {}
};

}  // namespace Ravelok::HumanLikeBots
