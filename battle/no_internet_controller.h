#pragma once
#include "core/mono_singleton.h"

// Interrupts a battle when the connection is lost.
class NoInternetController : public MonoSingleton<NoInternetController> {
protected:
    void OnInitialized() override {}
};
