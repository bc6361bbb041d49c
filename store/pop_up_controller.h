#pragma once
#include "core/mono_singleton.h"

// Shows offers in the menu, one at a time.
class PopUpController : public MonoSingleton<PopUpController> {
protected:
    void OnInitialized() override {}
};
