#pragma once
#include "core/mono_singleton.h"

// Sells rewards without videos.
class NoRV_StoreController : public MonoSingleton<NoRV_StoreController> {
protected:
    void OnInitialized() override {}
};
