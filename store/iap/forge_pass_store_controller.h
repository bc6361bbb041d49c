#pragma once
#include "core/mono_singleton.h"

// Sells the forge pass.
class ForgePassStoreController : public MonoSingleton<ForgePassStoreController> {
protected:
    void OnInitialized() override {}
};
