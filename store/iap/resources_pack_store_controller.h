#pragma once
#include "core/mono_singleton.h"

// The offer of a pack of resources, once an arena.
class ResourcesPack_StoreController : public MonoSingleton<ResourcesPack_StoreController> {
public:
    bool isAvailableToBuy = false;

protected:
    void OnInitialized() override {}
};
