#pragma once
#include "core/mono_singleton.h"

// All units there are, in the order in which saves know them.
class UnitsHolder : public MonoSingleton<UnitsHolder> {
protected:
    void OnInitialized() override {}
};
