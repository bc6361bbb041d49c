#pragma once
#include "core/mono_singleton.h"

// The pictures of a castle's blocks, by level and by what they touch.
class CastleBuildingBlocks : public MonoSingleton<CastleBuildingBlocks> {
protected:
    void OnInitialized() override {}
};
