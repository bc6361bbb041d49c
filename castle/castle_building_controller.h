#pragma once
#include "core/mono_singleton.h"

// The castle as the player builds it in the menu.
class CastleBuildingController : public MonoSingleton<CastleBuildingController> {
protected:
    void OnInitialized() override {}
};
