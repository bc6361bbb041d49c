#pragma once
#include "core/mono_singleton.h"

// Ends a battle: works out what was won, and keeps it.
class EndScreenController : public MonoSingleton<EndScreenController> {
protected:
    void OnInitialized() override {}
};
