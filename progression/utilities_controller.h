#pragma once
#include "core/mono_singleton.h"

// Helper items and wheels: owned, equipped, levelled.
class UtilitiesController : public MonoSingleton<UtilitiesController> {
protected:
    void OnInitialized() override {}
};
