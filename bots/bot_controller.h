#pragma once
#include "core/mono_singleton.h"

// How skilled the next classic opponent is.
class BotController : public MonoSingleton<BotController> {
protected:
    void OnInitialized() override {}
};
