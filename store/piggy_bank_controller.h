#pragma once
#include "core/mono_singleton.h"

// A piggy bank that fills with every win.
class PiggyBankController : public MonoSingleton<PiggyBankController> {
protected:
    void OnInitialized() override {}
};
