#pragma once
#include "core/mono_singleton.h"

// Tells in numbers what a shot has done.
class ProjectileDamageShowController : public MonoSingleton<ProjectileDamageShowController> {
protected:
    void OnInitialized() override {}
};
