#pragma once
#include "core/mono_singleton.h"

// The player's slingshot: takes the aim and fires.
class ProjectileController : public MonoSingleton<ProjectileController> {
protected:
    void OnInitialized() override {}
};
