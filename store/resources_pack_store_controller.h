#pragma once
#include "core/mono_singleton.h"

// Sells the resources pack.
class ResourcesPack_StoreController : public MonoSingleton<ResourcesPack_StoreController> {
protected:
    void OnInitialized() override {}
};
