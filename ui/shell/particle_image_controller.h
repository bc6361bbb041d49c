#pragma once
#include "core/mono_singleton.h"

// Lets rewards fly from where they were won to their counter.
class ParticleImageController : public MonoSingleton<ParticleImageController> {
protected:
    void OnInitialized() override {}
};
