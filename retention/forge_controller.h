#pragma once
#include "core/mono_singleton.h"

// The forge and its levels.
class ForgeController : public MonoSingleton<ForgeController> {
protected:
    void OnInitialized() override {}
};
