#pragma once
#include "core/mono_singleton.h"

// Interrupts a battle when the connection is lost. On a desktop the game always counts as connected, since battles
// need nobody else: there is nothing to watch yet.
class NoInternetController : public MonoSingleton<NoInternetController> {
public:
    bool isInternetLost = false;

protected:
    void OnInitialized() override {}
};
