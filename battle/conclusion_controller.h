#pragma once
#include "core/mono_singleton.h"

// Pays out the last battle step by step, also after a restart.
class ConclusionController : public MonoSingleton<ConclusionController> {
protected:
    void OnInitialized() override {}
};
