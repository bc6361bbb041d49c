#pragma once
#include "core/mono_singleton.h"

// Reports what happens in the game to its makers.
class AnalyticsController : public MonoSingleton<AnalyticsController> {
protected:
    void OnInitialized() override {}
};
