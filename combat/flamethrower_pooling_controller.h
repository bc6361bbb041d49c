#pragma once
#include "core/mono_singleton.h"

// Keeps spent flames for the next thrower.
class FlamethrowerPoolingController : public MonoSingleton<FlamethrowerPoolingController> {
protected:
    void OnInitialized() override {}
};
