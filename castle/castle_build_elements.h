#pragma once
#include "core/mono_singleton.h"

// The pictures of a castle's towers, roofs and windows, by level.
class CastleBuildElements : public MonoSingleton<CastleBuildElements> {
protected:
    void OnInitialized() override {}
};
