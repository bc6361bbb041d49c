#pragma once
#include "core/mono_singleton.h"

// Picks the map of the next match and dresses it.
class MapController : public MonoSingleton<MapController> {
protected:
    void OnInitialized() override {}
};
