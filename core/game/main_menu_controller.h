#pragma once
#include "core/mono_singleton.h"

// From the menu into a match and back.
class MainMenuController : public MonoSingleton<MainMenuController> {
protected:
    void OnInitialized() override {}
};
