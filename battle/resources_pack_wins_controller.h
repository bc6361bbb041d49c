#pragma once
#include "core/mono_singleton.h"

// Easier games for those who bought the resources pack.
class ResourcesPackWinsController : public MonoSingleton<ResourcesPackWinsController> {
protected:
    void OnInitialized() override {}
};
