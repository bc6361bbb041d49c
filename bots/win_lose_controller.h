#pragma once
#include "core/mono_singleton.h"

// Plans how hard the next ten opponents of an arena are.
class WinLoseController : public MonoSingleton<WinLoseController> {
protected:
    void OnInitialized() override {}
};
