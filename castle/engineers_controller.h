#pragma once
#include "core/mono_singleton.h"

// Who builds: the engineers, their levels and their figures.
class EngineersController : public MonoSingleton<EngineersController> {
protected:
    void OnInitialized() override {}
};
