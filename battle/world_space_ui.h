#pragma once
#include "core/mono_singleton.h"

// Bars, numbers and arrows that stand in the battlefield.
class WorldSpaceUI : public MonoSingleton<WorldSpaceUI> {
protected:
    void OnInitialized() override {}
};
