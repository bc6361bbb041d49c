#pragma once
#include "core/mono_singleton.h"

// Knows how the blocks of a castle change the blast that hits them.
class ProjectileCastlePartController : public MonoSingleton<ProjectileCastlePartController> {
public:
    static float GetExplosionFactor(int castlePartLevel);

protected:
    void OnInitialized() override {}
};
